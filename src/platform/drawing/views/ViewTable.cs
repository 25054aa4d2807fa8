using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// What each frame asks about all views, kept beside them by their places. To look at thousands of things themselves takes several
/// times as long, and pushes out of the processor's cache what is needed next.
/// </summary>
sealed class ViewTable
{
    static readonly Vector4 nowhere = new(0, 0, 0, float.NegativeInfinity);

    Vector4[] spheres = new Vector4[1024];
    bool[] due = new bool[1024], restless = new bool[1024];
    int count;

    /// <summary>Where each one is and how far it reaches, as a frustum asks for it; what has no mesh is never seen.</summary>
    public ReadOnlySpan<Vector4> Spheres => spheres.AsSpan(0, count);

    public void Add()
    {
        if (count == spheres.Length)
        {
            Array.Resize(ref spheres, count * 2);
            Array.Resize(ref due, count * 2);
            Array.Resize(ref restless, count * 2);
        }
        spheres[count] = nowhere;
        Expect(count++);
    }

    /// <summary>The last one takes its place.</summary>
    public void Remove(int place)
    {
        count--;
        (spheres[place], due[place], restless[place]) = (spheres[count], due[count], restless[count]);
    }

    /// <summary>Something about this view is no longer as it was noted here.</summary>
    public void Expect(int place) => due[place] = restless[place] = true;

    public void Note(int place, MeshView view)
    {
        spheres[place] = view.Mesh == null ? nowhere : new Vector4(view.Center, view.Radius);
        due[place] = view.Bends; // a living body moves without telling
    }

    /// <summary>The shadow of this view is part of those that are drawn ahead, or it has none.</summary>
    public void Settle(int place) => restless[place] = false;

    /// <summary>The next one from there on that may have moved, or the end.</summary>
    public int NextDue(int place) => Next(due, place);

    /// <summary>The next one from there on that has not settled, or the end.</summary>
    public int NextRestless(int place) => Next(restless, place);

    int Next(bool[] column, int place) => column.AsSpan(place, count - place).IndexOf(true) is >= 0 and var further ? place + further : count;
}
