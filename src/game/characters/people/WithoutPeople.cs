namespace Kestrum;

/// <summary>For the picture the player sees. As soon as that is taken from elsewhere than his eyes, whoever stands or walks right before it would fill it: of him and what he carries only the shadow is left until it is done.</summary>
[Needs<CameraBrain>]
public sealed class WithoutPeople : Component, ILateFrame
{
    /// <summary>In meters: how far it looks, how much room a body takes, how much wider than long the picture is at most, and how far off somebody is seen again.</summary>
    const float Reach = 1.7f, Body = 0.5f, WiderThanFar = 0.9f, Returns = 0.4f;

    [Handed] readonly IWithPeople world = null!;

    readonly List<NpcController> left = [];
    readonly List<MeshView> aside = [];

    CameraBrain Leads => field ??= Object.Get<CameraBrain>()!;

    /// <summary>After the camera has gone where it looks from.</summary>
    public override int FrameOrder => 9_100;

    public void LateFrame(float seconds)
    {
        foreach (MeshView view in aside) view.IsAside = false;
        aside.Clear();
        if (world.player is not { state.flags.IsInCar: false, camera: { SeesAsEyesDo: false } picture })
        {
            left.Clear();
            return;
        }
        // On the way back from a talk the other one is still there.
        bool comesBack = Leads.ActiveCamera == picture.eyes;
        // In a talk nobody comes before a face, and whoever stands beside or behind it stays there.
        float reach = Reach;
        foreach (NpcController person in world.npcs)
            if (person.IsAlive() && person.state.flags.isTalking) reach = MathF.Min(reach, Vector3.Distance(person.Transform.Position with { Y = Transform.Position.Y }, Transform.Position) - Body);
        foreach (NpcController person in world.npcs)
        {
            bool wasLeft = left.Remove(person);
            if (!person.IsAlive() || person.state.flags.isTalking || comesBack && !wasLeft || !IsBefore(person.Transform.Position, reach, wasLeft ? Returns : 0)) continue;
            left.Add(person);
            person.Object.GetInTree(aside);
        }
        foreach (MeshView view in aside) view.IsAside = true;
    }

    bool IsBefore(Vector3 place, float reach, float more)
    {
        Vector3 way = (place - Transform.Position) with { Y = 0 }, ahead = Vector3.Normalize(Transform.Forward with { Y = 0 });
        float far = Vector3.Dot(way, ahead);
        return far > -Body - more && far < reach + more && (way - ahead * far).Length() < Body + more + MathF.Max(far, 0) * WiderThanFar;
    }
}
