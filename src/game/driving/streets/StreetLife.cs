namespace Kestrum;

/// <summary>All who are out in the street. Those far from the player do not exist, and cost nothing.</summary>
public sealed class StreetLife : Component, IEveryFrame
{
    const float Comes = 105, Goes = 125, IsExpected = 135, Meets = 3.5f; // metres
    const int LooksEvery = 12; // frames

    /// <summary>What they say when they are spoken to, a line each; without any nobody has time.</summary>
    public List<string> words = [];

    /// <summary>The key of what they are called.</summary>
    public string who = "";
    public Offer talk = new();

    [Handed] readonly IWithTraffic world = null!;
    [Handed] readonly IWithCar withCar = null!;
    [Handed] readonly IWithPlayer withPlayer = null!;
    [Handed] readonly IWithFigure withFigure = null!;
    readonly List<Passerby> people = [];
    readonly HashSet<Template> known = [];
    readonly List<Quorv_CarController> cars = [];
    bool hasCome, someWait;

    internal IReadOnlyList<Passerby> People => people;

    protected override void OnStarted()
    {
        Object.GetInTree(people);
        foreach (Passerby one in people) one.person = withFigure.OtherThanPlayer(one.person);
    }

    /// <summary>One more, for an errand. Once that is done, he leaves when nobody looks.</summary>
    internal Passerby Send(Template person, Vector3 from, Action<Passerby> errand)
    {
        SceneObject place = Object.AddChild("guest");
        place.Transform.Position = from;
        var guest = place.Add(new Passerby { person = person, IsGuest = true });
        people.Add(guest);
        guest.Come(world.trafficController?.Road);
        errand(guest);
        return guest;
    }

    public void EveryFrame(float seconds)
    {
        // One a frame, since the first of each kind takes a while.
        bool looks = someWait || Stage.Clock.Frame % LooksEvery == 0;
        hasCome = someWait = false;
        FindCars();
        Vector3 eye = looks ? Stage.Drawing.Camera?.Transform.Position ?? default : default;
        if (withPlayer.player is { state.entLookAt: Stranger { HasTime: true } met } player && (met.Transform.Position - player.Transform.Position).XZDistance2() < Meets * Meets) met.Meets?.Invoke(player.Transform.Position);
        Transform? onFoot = withPlayer.player is { state.flags.IsInCar: false } walker ? walker.Transform : null;
        for (int i = people.Count - 1; i >= 0; i--)
        {
            Passerby one = people[i];
            if (looks) Look(one, eye);
            if (one.IsHere) one.Live(seconds, cars, people, onFoot);
            if (one.IsFleeing)
                foreach (Passerby other in people) other.StepBackFrom(one);
            if (!looks || !one.IsDone) continue;
            one.Object.Destroy();
            people.RemoveAt(i);
        }
    }

    /// <summary>A car that its driver has got out of still stands there.</summary>
    void FindCars()
    {
        cars.Clear();
        cars.AddRange(Quorv_SceneManager.Instance.allVehicles);
        if (withCar.mainCarView is { Quorv: var own } && !cars.Contains(own)) cars.Add(own);
    }

    void Let(Passerby one)
    {
        one.Come(world.trafficController?.Road);
        if (words.Count > 0) one.MayBeSpokenTo(new Remarks(talk, who, words));
    }

    void Look(Passerby one, Vector3 eye)
    {
        float far2 = (one.Transform.Position - eye).XZDistance2();
        if (!one.IsHere && far2 < Comes * Comes)
        {
            if (hasCome) someWait = true;
            else Let(one);
            hasCome = true;
            known.Add(one.person);
        }
        else if (!one.IsHere && far2 < IsExpected * IsExpected && known.Add(one.person)) Stage.Tasks.Forget(Stage.Scenes.TemplateAsync(one.person.Path));
        else if (one.IsHere && far2 > Goes * Goes) one.Leave();
    }
}
