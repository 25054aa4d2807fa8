namespace Kestrum;

/// <summary>Sets up many copies of a template in rows, to see what many cost.</summary>
public sealed class Crowd : Component
{
    public Template Template = null!;
    public int Count = 100;
    public Vector3 Spacing = Vector3.One;
    public int InARow = 10, InALayer = 1000;

    protected override void OnCreated()
    {
        for (int i = 0; i < Count; i++)
        {
            Vector3 place = new(i % InALayer % InARow, i / InALayer, i % InALayer / InARow);
            Template.Spawn(Object).Transform.LocalPosition = place * Spacing;
        }
    }
}
