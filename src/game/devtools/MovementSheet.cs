/*
 * Lays out copies of a person in a grid, each showing one moment of one movement. OnCreated spawns
 * them with a name plate for each row and notes them in shown; EveryFrame plays each from its own
 * moment again, so that it doesn't run on.
 */
namespace Kestrum;

/// <summary>Shows all that somebody can do, a row of frames for each movement.</summary>
public sealed class MovementSheet : Component, IEveryFrame
{
    const float Across = 1.25f, Up = 2.3f, Side = 215;

    public Template person = null!;
    public Template plate = null!;
    public int frames = 6, columns = 3;

    readonly List<(Animator Body, string Movement, float At)> shown = [];

    protected override void OnCreated()
    {
        string[] movements = [.. person.Root.GetInTree<Skeleton>(includeInactive: true)!.Movements];
        // Rounded up: 7 movements in 3 columns need 3 rows.
        int rows = (movements.Length + columns - 1) / columns;
        for (int i = 0; i < movements.Length; i++)
        {
            // Fills a column downwards before the next. With 3 rows, movement 4 stands in column
            // 1, row 1; frames + 1 leaves a gap between columns.
            float left = i / rows * (frames + 1) * Across, height = (rows - 1 - i % rows) * Up;
            var motions = new Motions { Layers = [new MotionLayer { Name = "body", States = [new MotionState { Name = movements[i], Then = movements[i] }] }] };
            for (int frame = 0; frame < frames; frame++)
            {
                SceneObject one = person.Spawn(Object);
                one.Transform.LocalPosition = new Vector3(left + frame * Across, height, 0);
                one.Transform.LocalAngles = new Vector3(0, Side, 0);
                // Six frames start at 0, 1/6 and so on to 5/6; the end itself is left out.
                shown.Add((one.Add(new Animator { Motions = motions }), movements[i], (float)frame / frames));
            }
            SceneObject name = plate.Spawn(Object);
            name.Transform.LocalPosition = new Vector3(left + (frames - 1) * Across / 2, height + 2.05f, 0);
            name.GetInTree<Label>()!.Text = movements[i];
        }
    }

    public void EveryFrame(float seconds)
    {
        foreach ((Animator body, string movement, float at) in shown) body.Play(movement, from: at);
    }
}
