namespace Kestrum;

/// <summary>A camera that looks closely at something. Whoever stands or walks before it would fill the picture: he is not drawn until it is done.</summary>
public sealed class WithoutPeople : Component, IEveryFrame
{
    /// <summary>In meters: how far it looks, how much room a body takes, and how much wider than long its picture is at most.</summary>
    public float reach = 1.7f;
    const float Body = 0.5f, WiderThanFar = 0.9f;

    [Handed] readonly IWithPeople world = null!;

    readonly List<MeshView> views = [], hidden = [];

    public void EveryFrame(float seconds)
    {
        Vector3 ahead = Vector3.Normalize(Transform.Forward with { Y = 0 });
        foreach (NpcController person in world.npcs)
        {
            if (!person.IsAlive() || !person.Object.ActiveInTree) continue;
            Vector3 way = (person.Transform.Position - Transform.Position) with { Y = 0 };
            float far = Vector3.Dot(way, ahead);
            if (far > -Body && far < reach && (way - ahead * far).Length() < Body + MathF.Max(far, 0) * WiderThanFar) Hide(person);
        }
    }

    void Hide(NpcController person)
    {
        person.Object.GetInTree(views);
        foreach (MeshView view in views)
        {
            if (!view.Enabled) continue;
            view.Enabled = false;
            hidden.Add(view);
        }
    }

    protected override void OnDisabled()
    {
        foreach (MeshView view in hidden)
            if (view.IsAlive()) view.Enabled = true;
        hidden.Clear();
    }
}
