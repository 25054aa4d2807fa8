namespace Kestrum;

/// <summary>
/// What vinyls stick to: the paint of a whole car, or one window. It has a picture only while something sticks there; the
/// picture belongs to the surface, so it bends with it.
/// </summary>
sealed class StickySurface(string slot, int width, int height, Func<Mesh, string, Mesh>? unwrap = null)
{
    readonly List<(MeshView View, Matrix4x4 ToCar)> pieces = [];
    RenderTexture? picture;
    Task<Skin>? skin;
    bool isWorn;

    public IReadOnlyList<(MeshView View, Matrix4x4 ToCar)> Pieces => pieces;
    public int Bytes => picture == null ? 0 : width * height * 4 * 4 / 3;

    /// <summary>Where a ray meets it, all seen from the car. Nowhere until it is prepared.</summary>
    public bool Meet(Vector3 from, Vector3 way, out SkinHit hit)
    {
        hit = default;
        return skin is { IsCompletedSuccessfully: true } ready && ready.Result.Meet(from, way, out hit);
    }

    public bool Find(Vector2 texturePlace, out SkinHit hit)
    {
        hit = default;
        return skin is { IsCompletedSuccessfully: true } ready && ready.Result.Find(texturePlace, out hit);
    }

    public void SetPieces(IEnumerable<(MeshView, Matrix4x4)> now)
    {
        Free();
        pieces.Clear();
        pieces.AddRange(now);
        skin = null;
    }

    /// <summary>Unwraps it beside the game, so that nobody waits.</summary>
    public Task Prepare()
    {
        if (skin != null) return skin;
        if (unwrap != null)
            foreach ((MeshView view, _) in pieces)
                if (view.Mesh is { } mesh)
                    view.Mesh = unwrap(mesh, slot);
        // Dents come and go; what sticks on belongs to the sheet.
        SkinPiece[] parts = [.. pieces.Where(static piece => piece.View.IsAlive() && piece.View.Mesh != null).Select(piece => new SkinPiece(piece.View.Mesh!.Whole, slot, piece.ToCar))];
        return skin = Task.Run(() => new Skin(parts));
    }

    /// <summary>Makes its picture, for whoever has no time to do that and draw into it in one frame.</summary>
    public void Begin()
    {
        picture = new RenderTexture { Width = width, Height = height };
        Stage.Current.Drawing.Painter.Clear(picture, Color.Clear);
    }

    /// <summary>Draws all within a ball anew, or everything without one.</summary>
    public void Stick(ReadOnlySpan<Overlay> vinyls, Vector3 middle = default, float radius = 0)
    {
        if (vinyls.Length == 0 || pieces.Count == 0)
        {
            Free();
            return;
        }
        Prepare();
        picture ??= new RenderTexture { Width = width, Height = height };
        Stage.Current.Drawing.Painter.Stick(picture, skin!.Result, vinyls, middle, isWorn ? radius : 0);
        if (isWorn) return;
        isWorn = true;
        foreach ((MeshView view, _) in pieces)
            if (view.IsAlive())
                (view.Change(slot).OverlayMap, view.KeepsShape) = (picture, IsBumper(view));
    }

    /// <summary>Nothing moves on it for now.</summary>
    public void Finish()
    {
        if (picture != null) Stage.Current.Drawing.Painter.Finish(picture);
    }

    /// <summary>Nothing else will stick on it. Where it can be met would take more memory than the car.</summary>
    public void Settle() => skin = null;

    public void Free()
    {
        if (picture == null) return;
        foreach ((MeshView view, _) in pieces)
            if (view.IsAlive())
                (view.Change(slot).OverlayMap, view.KeepsShape) = (null, false);
        picture.Free();
        (picture, isWorn) = (null, false);
    }

    static bool IsBumper(MeshView view) => view.Object.GetUpwards<MainCarPart>(includeInactive: true)?.ID.Contains("bumper", StringComparison.Ordinal) == true;
}
