/*
 * Remembers where each part rests and which way it flies, then sets its position from these every
 * frame, so errors don't add up.
 */
namespace Kestrum;

/// <summary>Lets the parts of a model fly apart and come together again, over and over.</summary>
public sealed class ExplodingModel : Component, IEveryFrame
{
    const float SecondsForAll = 9, Reach = 0.9f;

    readonly List<(Transform Part, Vector3 Home, Vector3 Way)> parts = [];
    float time;

    protected override void OnCreated()
    {
        foreach (SceneObject part in Object.Children)
        {
            // Ways start half a unit above the model's origin; parts within 0.3 of that point stay
            // put.
            Vector3 home = part.Transform.LocalPosition, way = home with { Y = home.Y - 0.5f };
            if (part.Get<MeshView>() != null && way.Length() > 0.3f) parts.Add((part.Transform, home, way));
        }
    }

    public void EveryFrame(float seconds)
    {
        time = (time + seconds) % SecondsForAll;
        // Furthest out at 2.25 seconds, home at 4.5, then still until 9.
        float away = MathF.Max(0, MathF.Sin(time / SecondsForAll * MathF.Tau)) * Reach;
        foreach ((Transform part, Vector3 home, Vector3 way) in parts) part.LocalPosition = home + way * away;
    }
}
