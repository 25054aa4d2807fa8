/*
 * Shows the path of a throw as dots, each placed from start, velocity and gravity for its own
 * moment. SetVisible(true) has to come first, because it makes the dots that UpdateTrajectory
 * moves; until then an update moves nothing.
 */
namespace Kestrum;

/// <summary>A row of dots along the way a thing would fly.</summary>
public sealed class TrajectoryPredictor : Component
{
    const float SecondsApart = 0.055f, Begins = 0.12f;

    readonly List<SceneObject> dots = [];

    public SceneObject dot = null!;
    public int count = 18;

    [NotAuthored] public bool IsVisible { get; private set; }

    public void SetVisible(bool on)
    {
        // The copies are made once, at the first showing, so a later change of count has no
        // effect.
        if (dots.Count == 0 && on) MakeDots();
        IsVisible = on;
        foreach (SceneObject one in dots) one.Active = on;
    }

    /// <summary>As <see cref="PlaceableProp.Fling"/> throws.</summary>
    public void UpdateTrajectory(Vector3 from, Transform view, float speed, float angle)
    {
        Vector3 way = Vector3.Transform(view.Forward, Quaternion.CreateFromAxisAngle(view.Right, -angle * MathF.PI / 180)) * speed, gravity = Stage.Physics.Rules.Gravity;
        for (int i = 0; i < dots.Count; i++)
        {
            // With 18 dots the times run from 0.12 to 1.055 seconds.
            float t = Begins + i * SecondsApart;
            dots[i].Transform.Position = from + way * t + gravity * (t * t / 2);
        }
    }

    void MakeDots()
    {
        for (int i = 0; i < count; i++)
        {
            SceneObject one = dot.Copy();
            // Dots shrink along the row, from full size to about 0.53 of it for the last of 18.
            one.Transform.LocalScale = dot.Transform.LocalScale * (1 - 0.5f * i / count);
            dots.Add(one);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (SceneObject one in dots)
            if (one.IsAlive()) one.Destroy();
    }
}
