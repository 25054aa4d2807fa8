using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Whoever walks swings his arms and legs. Taken for a part of the street, they would leave dots along their edges: so each limb is
/// looked up by its own move.
/// </summary>
sealed unsafe partial class PictureWeaver
{
    // Of half the picture's height, and in pixels.
    const float SmallestFigure = 0.2f, Step = 0.3f;

    // An arm leaves as little behind on a leg as on the street: so many steps nearer it counts for each metre.
    const float StepsAMetre = 30;

    readonly Figure[] figures = [new(), new(), new(), new()];

    /// <summary>Chooses the largest ones in this picture. Others who sit in a car move as it does.</summary>
    void FindFigures(List<MeshView> all, List<(Transform At, Bounds Reach)> cars, in ViewPoint now)
    {
        foreach (Figure one in figures) one.Look(now);
        foreach (MeshView view in all)
        {
            float size = SizeOf(view, now);
            if (size < SmallestFigure || !view.IsOwn && IsInCar(view, cars)) continue;
            Figure? least = figures[0];
            foreach (Figure one in figures)
                if (one.View == view) least = null;
                else if (one.Size < least?.Size) least = one;
            if (least?.Size < size) least.Take(view, size);
        }
    }

    static bool IsInCar(MeshView view, List<(Transform At, Bounds Reach)> cars)
    {
        const float Seats = 1.3f;
        foreach ((Transform at, _) in cars)
            if (Vector3.Distance(at.Position, view.Center) < Seats) return true;
        return false;
    }

    bool HaveFiguresMoved(in ViewPoint now)
    {
        foreach (Figure one in figures)
            if (one.HasMoved(now, now.AroundToClip * ToPixel)) return true;
        return false;
    }

    static float SizeOf(MeshView view, in ViewPoint now) =>
        now.ShareOf(new Bounds(view.Center - new Vector3(view.Radius), view.Center + new Vector3(view.Radius))) is var (from, to) ? to.Y - from.Y : 0;

    void FollowFigures(in ViewPoint now, in Matrix4x4 around)
    {
        foreach (Figure figure in figures)
        {
            bool isBeforeAll = figure.View?.IsBeforeAll == true;
            Matrix4x4 way = isBeforeAll ? FromNearerHalf * around : around;
            for (int i = 0; i < figure.Count; i++)
            {
                Companion one = figure.Limbs[i];
                Matrix4x4 place = figure.PlaceOf(i);
                one.Place = default;
                if (figure.IsKnown && !isStill && !isNew) Follow(one, place, figure.ReachOf(i), now, way);
                one.Before = place;
                if (isBeforeAll) (one.Depths, one.Apart) = ((FaceState.BeforeAll, float.MaxValue), InHands);
                else one.Apart = Apart + (int)Math.Clamp((Vector3.Distance(figure.View!.Center, now.Position) - Vector3.Distance(Vector3.Transform(figure.ReachOf(i).Center, place), now.Position)) * StepsAMetre, -Apart, 2 * Apart);
            }
            figure.IsKnown = true;
        }
    }

    sealed partial class Rows
    {
        void FollowFigures(float* depth, int y)
        {
            foreach (Figure figure in weaver.figures)
                for (int i = 0; i < figure.Count; i++)
                    Follow(figure.Limbs[i], depth, y);
        }
    }

    sealed class Figure
    {
        Limb[] shape = [];

        public MeshView? View { get; private set; }
        public float Size { get; private set; }
        public Companion[] Limbs { get; private set; } = [];

        /// <summary>It was in the last picture too.</summary>
        public bool IsKnown { get; set; }

        public int Count => View == null ? 0 : shape.Length;

        public Bounds ReachOf(int limb) => shape[limb].Reach;

        public Matrix4x4 PlaceOf(int limb) => shape[limb].ToMesh * View!.JointsToWorld[shape[limb].Joint];

        /// <summary>Lets go of whoever has left the picture.</summary>
        public void Look(in ViewPoint now)
        {
            Size = View is { Place: not MeshView.Nowhere, Bends: true } ? SizeOf(View, now) : 0;
            if (Size < SmallestFigure) (View, Size) = (null, 0);
        }

        public void Take(MeshView view, float size)
        {
            (View, Size, IsKnown) = (view, size, false);
            shape = view.Mesh!.Skin!.LimbsOf(view.Mesh, view.Joints);
            while (Limbs.Length < shape.Length) Limbs = [.. Limbs, new Companion()];
        }

        public bool HasMoved(in ViewPoint now, in Matrix4x4 toPixel)
        {
            for (int i = 0; i < Count; i++)
                if (!IsKnown || Vector2.Distance(PixelOf(PlaceOf(i), i, now, toPixel), PixelOf(Limbs[i].Before, i, now, toPixel)) > Step) return true;
            return false;
        }

        Vector2 PixelOf(in Matrix4x4 place, int limb, in ViewPoint now, in Matrix4x4 toPixel)
        {
            Vector4 at = Vector4.Transform(Vector3.Transform(shape[limb].Reach.Center, place) - now.Position, toPixel);
            return new Vector2(at.X, at.Y) / at.W;
        }
    }
}
