using System.Runtime.InteropServices;

namespace Kestrum;

/// <summary>
/// Everything that sticks on a car, and the one vinyl that is being stuck on. It takes a vinyl where a ray meets the car;
/// how the player aims is up to the screen.
/// </summary>
public sealed class DecalsManager : Component, IEveryFrame
{
    public const int MaxDecalsOnGlass = 3;
    public const int TextFontMin = 10, TextFontMax = 100;
    public const float ScaleMin = 0.1f, ScaleMax = 3;

    /// <summary>Vinyls that move are drawn so often, and only near the eyes.</summary>
    const double MovesPerSecond = 30;
    const float MovesWithin = 25;

    /// <summary>How far aside of a car's nose or tail somebody must stand to see its doors well, for each meter ahead.</summary>
    const float SeesDoors = 0.4f;

    /// <summary>Where a new one is tried first: as shares of the screen, from the middle outwards.</summary>
    static readonly Vector2[] spots = [.. from ring in Enumerable.Range(0, 9) from step in Enumerable.Range(0, ring == 0 ? 1 : 12)
        select new Vector2(MathF.Cos(step * MathF.Tau / 12) * 0.6f, MathF.Sin(step * MathF.Tau / 12)) * (ring * 0.058f)];

    readonly List<Vinyl> activeDecals = new(4);
    readonly List<Overlay> overlays = [];
    float lean;
    double moved;
    int timesBegun;
    bool hasMoving, hasSound, played;

    StickySurfaces Surfaces => field ??= new StickySurfaces(car);

    [NotAuthored] public CarView car = null!;
    [NotAuthored] public CarVinylSave? VinylsData { get; private set; }

    /// <summary>In the order in which they lie on the car.</summary>
    public IReadOnlyList<Vinyl> ActiveVinyls => activeDecals;
    public IReadOnlyList<DecalGlass> GlassSurfaces => Surfaces.Windows;

    /// <summary>The one that is being stuck on.</summary>
    [NotAuthored] public Vinyl? Edited { get; private set; }
    public bool isEditing => Edited != null;

    /// <summary>All that the card keeps for this car.</summary>
    public int Bytes => Surfaces.All.Sum(static surface => surface.Bytes);

    /// <summary>False once other parts have been put on.</summary>
    public bool KnowsAllParts => Surfaces.KnowsAllParts;

    /// <summary>Puts on the car what its record says. Again when the car has got other parts.</summary>
    public async Task InitDecals(CarVinylSave data)
    {
        int begun = ++timesBegun;
        VinylsData = data;
        activeDecals.Clear();
        Edited = null;
        Surfaces.Find();
        await Prepared;
        if (!this.IsAlive() || timesBegun != begun) return;
        foreach ((string id, DecalSave save) in data.bodyDecals) activeDecals.Add(new Vinyl(id, save) { Surface = Surfaces.Of(save) });
        foreach ((string id, DecalSaveText text) in data.texts)
            if (text.general is { } save)
                activeDecals.Add(new Vinyl(id, save) { Surface = Surfaces.Of(save), Text = text });
        activeDecals.Sort(static (a, b) => a.Save.hierarchyIndex.CompareTo(b.Save.hierarchyIndex));
        foreach (DecalGlass glass in Surfaces.Windows)
        {
            glass.Save = data.GetOrMakeGlassSave(glass.Id);
            foreach (DecalSave save in glass.Save.decals) activeDecals.Add(new Vinyl(NewId(), save) { Surface = glass.Surface, Glass = glass.Save });
        }
        AddOlder(data);
        NoteMotion();
        foreach (StickySurface surface in Surfaces.All)
        {
            if (activeDecals.Exists(vinyl => vinyl.Surface == surface)) await surface.Prepare();
            if (!this.IsAlive() || timesBegun != begun) return;
            Renew(surface);
        }
    }

    /// <summary>Until then nothing sticks to the paint.</summary>
    public Task Prepared => Task.WhenAll(Surfaces.Body.Prepare(), Surfaces.Wing.Prepare());

    /// <summary>Begins with a new one near the middle of what a camera sees, or of the car in its picture. False when there is nothing that it sticks to.</summary>
    public bool MakeNewDecalAndStartEdit(DecalType type, string imageId, Camera eye, string? fontId = null, bool isNearMiddleOfCar = false)
    {
        Vector3 seen = eye.ToScreen(car.visibleRoot.Transform.PointToWorld(SideSeenFrom(car.visibleRoot.Transform.PointToLocal(eye.Transform.Position)).Middle().Place));
        Vector2 middle = isNearMiddleOfCar ? new Vector2(seen.X, seen.Y) : Stage.Drawing.ScreenSize / 2;
        (Vector3 From, Vector3 Way)[] rays = [.. spots.Select(spot => eye.RayAt(middle + spot * Stage.Drawing.ScreenSize))];
        if (type is DecalType.OnBody or DecalType.Text)
        {
            Coverings coverings = Surfaces.FindCoverings();
            // Rather on a door than on the rim of a fender.
            int best = Array.FindIndex(rays, ray => IsFree(ray.From, ray.Way, coverings));
            if (best < 0) best = Array.FindIndex(rays, ray => Surfaces.MeetPaint(ray.From, ray.Way, out SkinHit hit) != null && hit.Cover > 0.7f);
            if (best >= 0 && MakeNewDecalAndStartEdit(type, imageId, rays[best].From, rays[best].Way, fontId)) return true;
        }
        return Array.Exists(rays, ray => MakeNewDecalAndStartEdit(type, imageId, ray.From, ray.Way, fontId));
    }

    /// <summary>A flat piece of paint on which nothing sticks or stands yet, large enough for a new one.</summary>
    bool IsFree(Vector3 from, Vector3 way, Coverings coverings)
    {
        const float Half = 0.14f, Above = 0.1f, Uneven = 0.03f, Level = 0.94f; // metres, and a cosine
        if (Surfaces.MeetPaint(from, way, out SkinHit hit) is not { } paint || hit.Cover < 0.7f || FindAt(from, way) != null) return false;
        Vector3 aside = Vector3.Normalize(Vector3.Cross(hit.Normal, IsUpright(hit.Normal) ? Vector3.UnitY : Vector3.UnitZ)) * Half, up = Vector3.Cross(aside, hit.Normal);
        foreach (Vector3 corner in (ReadOnlySpan<Vector3>)[default, aside + up, aside - up, up - aside, -aside - up])
        {
            Vector3 over = hit.Place + corner + hit.Normal * Above;
            if (!paint.Meet(over, -hit.Normal, out SkinHit there) || MathF.Abs(Vector3.Distance(over, there.Place) - Above) > Uneven || Vector3.Dot(there.Normal, hit.Normal) < Level || coverings.Hide(there.Place, there.Normal)) return false;
        }
        return true;
    }

    /// <summary>Seen from a corner, there is a wheel before the middle of the car.</summary>
    static DecalPoint SideSeenFrom(Vector3 eye) => MathF.Abs(eye.X) > SeesDoors * MathF.Abs(eye.Z)
        ? eye.X > 0 ? DecalPoint.Right : DecalPoint.Left
        : eye.Z > 0 ? DecalPoint.TopFront : DecalPoint.TopRear;

    /// <summary>Begins with a new one where such a ray meets the car. False when it does not, or no window has room.</summary>
    public bool MakeNewDecalAndStartEdit(DecalType type, string imageId, Vector3 from, Vector3 way, string? fontId = null)
    {
        var save = new DecalSave { type = type, imageId = imageId, sizeX = 0.5f, sizeY = 0.5f, color = Color.White, hierarchyIndex = activeDecals.Count };
        if (type == DecalType.Text) (save.sizeX, save.sizeY, save.FontSize) = (1, 1, 50);
        var made = new Vinyl(NewId(), save) { Surface = Surfaces.Body, Text = type == DecalType.Text ? new DecalSaveText { general = save, fontId = fontId } : null };
        if (!Aim(made, from, way, isNew: true)) return false;
        activeDecals.Add(made);
        Edit(made);
        NoteMotion();
        Renew(made.Surface, made.Place, made.Reach);
        return true;
    }

    public void Edit(Vinyl vinyl) => (Edited, lean) = (vinyl, LeanOf(vinyl));

    /// <summary>False while all of the edited one hangs in the air, below a sill or over a wheel, where nobody would ever see it.</summary>
    public bool Sticks()
    {
        const int Steps = 4, Enough = 3;
        const float Away = 0.15f; // metres
        // Letters leave room above and below them.
        const float Filled = 0.9f, FilledByLetters = 0.4f;
        int seen = 0;
        if (Edited is not { } vinyl || vinyl.Surface != Surfaces.Body) return true;
        Vector3 up = vinyl.Up * (vinyl.Size.Y * (vinyl.Text == null ? Filled : FilledByLetters)), aside = Vector3.Cross(vinyl.Normal, vinyl.Up) * (vinyl.Size.X * Filled);
        for (int i = 0; i <= Steps; i++)
            for (int j = 0; j <= Steps; j++)
            {
                Vector3 over = vinyl.Place + vinyl.Normal * Away + (up * (i - Steps / 2f) + aside * (j - Steps / 2f)) / Steps;
                if (Surfaces.Body.Meet(over, -vinyl.Normal, out SkinHit hit) && Vector3.Distance(hit.Place, over) < 2 * Away && ++seen == Enough) return true;
            }
        return false;
    }

    /// <summary>The uppermost one that such a ray meets.</summary>
    public Vinyl? FindAt(Vector3 from, Vector3 way)
    {
        StickySurface? met = Surfaces.MeetGlass(from, way, out Vector3 place, out Vector3 normal)?.Surface;
        if (Surfaces.MeetPaint(from, way, out SkinHit hit) is { } paint) (met, place, normal) = (paint, hit.Place, hit.Normal);
        else if (met == null) return null;
        for (int i = activeDecals.Count - 1; i >= 0; i--)
        {
            Vinyl vinyl = activeDecals[i];
            if (vinyl.IsOlder || vinyl.Surface != met) continue;
            Vector3 offset = place - vinyl.Place, up = vinyl.Up;
            Vector2 half = Vector2.Abs(vinyl.Size) / 2;
            if (Vector3.Dot(normal, vinyl.Normal) > 0 && MathF.Abs(Vector3.Dot(offset, up)) < half.Y && MathF.Abs(Vector3.Dot(offset, Vector3.Cross(vinyl.Normal, up))) < half.X) return vinyl;
        }
        return null;
    }

    /// <summary>Drags it to where such a ray meets the car. False when that is air.</summary>
    public bool Move(Vector3 from, Vector3 way)
    {
        if (Edited is not { } vinyl) return false;
        (Vector3 before, float reach, StickySurface surface) = (vinyl.Place, vinyl.Reach, vinyl.Surface);
        if (!Aim(vinyl, from, way, isNew: false)) return false;
        if (vinyl.Surface != surface)
        {
            Renew(surface, before, reach);
            Renew(vinyl.Surface, vinyl.Place, vinyl.Reach);
        }
        else Renew(surface, (before + vinyl.Place) / 2, Vector3.Distance(before, vinyl.Place) / 2 + MathF.Max(reach, vinyl.Reach));
        return true;
    }

    /// <summary>To the middle of another side of the car. False when there is no paint on it, such as on a roof of cloth.</summary>
    public bool MoveTo(DecalPoint side)
    {
        const float Away = 3, Wide = 2; // metres
        (Vector3 middle, Vector3 normal) = side.Middle();
        Vector3 up = normal.Y > 0 ? Vector3.UnitZ : Vector3.UnitY, aside = Vector3.Cross(normal, up);
        Transform here = car.visibleRoot.Transform;
        Vector3 way = here.DirectionToWorld(-normal);
        foreach (Vector2 spot in spots)
        {
            Vector3 from = here.PointToWorld(middle + normal * Away + (aside * spot.X + up * spot.Y) * Wide);
            if (Surfaces.MeetPaint(from, way, out SkinHit hit) != null && hit.Cover > 0.7f && VinylPoints.Of(hit.Place, hit.Normal) == side && Move(from, way))
            {
                Straighten(0);
                return true;
            }
        }
        return false;
    }

    /// <summary>To the middle of another window. False when there is no room on it.</summary>
    public bool MoveTo(DecalGlass pane)
    {
        if (!MoveOnGlass(pane, new Vector2(0.5f))) return false;
        // Some windows lie so flat that they pass for a roof, but they too are read from outside.
        Edited!.Up = Vector3.UnitY;
        Straighten(Edited.Save.angle);
        return true;
    }

    /// <summary>To such shares of the width and height of a window, or as far that way as there is glass.</summary>
    public bool MoveOnGlass(DecalGlass pane, Vector2 share)
    {
        const int Tries = 10;
        Transform here = car.visibleRoot.Transform;
        Vector2 was = Edited?.Glass == pane.Save ? pane.ShareOf(Edited!.Place) : new Vector2(0.5f);
        for (int i = 0; i < Tries; i++)
        {
            (Vector3 from, Vector3 way) = pane.RayTo(Vector2.Lerp(share, was, (float)i / Tries));
            if (Move(here.PointToWorld(from), here.DirectionToWorld(way))) return true;
        }
        return false;
    }

    /// <summary>Back to what it stuck to before the hand carried it on.</summary>
    internal void Return(StickySurface surface, DecalSaveGlass? glass)
    {
        if (Edited is not { } vinyl || vinyl.Surface == surface) return;
        StickySurface left = vinyl.Surface;
        vinyl.Glass?.decals.Remove(vinyl.Save);
        (vinyl.Surface, vinyl.Glass) = (surface, glass);
        Renew(left, vinyl.Place, vinyl.Reach);
    }

    /// <summary>It did not come round an edge: there it stands as straight as it did before.</summary>
    void Straighten(float upright)
    {
        float straight = lean;
        Change(save => save.angle = upright + straight);
        lean = straight;
    }

    /// <summary>Does something to the record of the edited one, and shows it.</summary>
    public void Change(Action<DecalSave> change)
    {
        if (Edited is not { } vinyl) return;
        (float reach, float angle) = (vinyl.Reach, vinyl.Save.angle);
        change(vinyl.Save);
        lean += vinyl.Save.angle - angle;
        NoteMotion();
        Renew(vinyl.Surface, vinyl.Place, MathF.Max(reach, vinyl.Reach));
    }

    /// <summary>Counter-clockwise, and larger by a factor. Sides that are stretched stay so.</summary>
    public void Turn(float degrees, float factor) => Change(save =>
    {
        factor = Math.Clamp(factor, ScaleMin / MathF.Min(save.sizeX, save.sizeY), MathF.Max(ScaleMax / MathF.Max(save.sizeX, save.sizeY), 1e-3f));
        (save.angle, save.sizeX, save.sizeY) = ((save.angle + degrees) % 360, save.sizeX * factor, save.sizeY * factor);
    });

    public void Stretch(float factor, bool isAcross) => Change(save =>
    {
        ref float size = ref isAcross ? ref save.sizeX : ref save.sizeY;
        size = Math.Clamp(size * factor, ScaleMin, ScaleMax);
    });

    /// <summary>As in a mirror that stands beside it, for whoever looks at it that way: what leans to the left leans to the right.</summary>
    public void FlipCurrentDecal(Vector3 way)
    {
        if (Edited is not { } vinyl) return;
        (Vector3 normal, float straight) = (vinyl.Normal, lean);
        Vector3 aside = Vector3.Normalize(Vector3.Cross(normal, IsUpright(normal) ? Vector3.UnitY : UpFor(car.visibleRoot.Transform.DirectionToLocal(way))));
        Change(save =>
        {
            save.flipped = !save.flipped;
            vinyl.Up = Vector3.Reflect(vinyl.Up, aside);
        });
        lean = -straight;
    }

    /// <summary>Over or under all others.</summary>
    public void LayerUp() => SetLayer(activeDecals.Count - 1);
    public void LayerDown() => SetLayer(0);

    /// <summary>Sticks another one like it beside it, and goes on with that.</summary>
    public bool DuplicateCurrentDecal()
    {
        if (Edited is not { } source || source.Glass?.decals.Count >= MaxDecalsOnGlass) return false;
        ConfirmEdited();
        var save = new DecalSave();
        save.Copy(source.Save);
        save.lastRayCastPosition = source.Place + Vector3.Cross(source.Normal, source.Up) * (source.Size.X * 0.25f);
        var made = new Vinyl(NewId(), save) { Surface = source.Surface, Glass = source.Glass, Text = source.Text == null ? null : new DecalSaveText { general = save, fontId = source.Text.fontId } };
        activeDecals.Add(made);
        Edit(made);
        Renew(made.Surface, made.Place, made.Reach);
        return true;
    }

    /// <summary>From now on it belongs to the car.</summary>
    public void ConfirmEdited()
    {
        if (Edited is not { } vinyl || VinylsData is not { } data) return;
        Edited = null;
        vinyl.Surface.Finish();
        if (vinyl.Glass != null) MiscUtils.SafeAdd(vinyl.Glass.decals, vinyl.Save);
        else if (vinyl.Text != null) data.texts[vinyl.Id] = vinyl.Text;
        else data.bodyDecals[vinyl.Id] = vinyl.Save;
        for (int i = 0; i < activeDecals.Count; i++) activeDecals[i].Save.hierarchyIndex = i;
    }

    public void StopAndDelete()
    {
        if (Edited is not { } vinyl) return;
        Edited = null;
        activeDecals.Remove(vinyl);
        vinyl.Glass?.decals.Remove(vinyl.Save);
        VinylsData?.bodyDecals.Remove(vinyl.Id);
        VinylsData?.texts.Remove(vinyl.Id);
        Renew(vinyl.Surface, vinyl.Place, vinyl.Reach);
        vinyl.Surface.Finish();
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        double now = Stage.Clock.Seconds;
        bool plays = hasSound && car.Stereo.interiorSound.isActive;
        bool stops = played && !plays;
        played = plays;
        if (!hasMoving && !plays && !stops || now - moved < 1 / MovesPerSecond) return;
        if (Stage.Drawing.Camera is not { } eye || Vector3.DistanceSquared(eye.Transform.Position, car.Transform.Position) > MovesWithin * MovesWithin) return;
        moved = now;
        foreach (Vinyl vinyl in activeDecals)
        {
            if (vinyl.IsSound && (plays || stops)) vinyl.Hear(plays ? InteriorSound.valuesAggegated : [], now);
            else if (!DecalAnimator.Moves(vinyl.Save)) continue;
            Renew(vinyl.Surface, vinyl.Place, vinyl.Reach);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (StickySurface surface in Surfaces.All) surface.Free();
        foreach (Vinyl vinyl in activeDecals) vinyl.Free();
    }

    /// <summary>Those of an earlier editor lie flat on the picture of the body, and below all others.</summary>
    void AddOlder(CarVinylSave data)
    {
        if (data.vinyls == null) return;
        int below = 0;
        foreach (VinylData old in data.vinyls.Values.OrderBy(static old => old.hierarchyIndex))
        {
            Vector3 place = old.transformData.position, scale = old.transformData.localScale;
            if (!Surfaces.Body.Find(new Vector2(place.X, place.Y) / StickySurfaces.BodyPicture + new Vector2(0.5f), out SkinHit hit)) continue;
            var save = new DecalSave
            {
                lastRayCastPosition = hit.Place, rotation = hit.Normal, position = place, decalPointIndex = (int)VinylPoints.Of(hit.Place, hit.Normal),
                angle = ((Vector3)old.transformData.eulerAngles).Z, sizeX = scale.X, sizeY = scale.Y, color = old.color, flipped = old.isFlipped,
                imageId = old.type == VinylType.Text ? old.textData?.Text : old.imageData?.metaId,
            };
            DecalSaveText? text = old.type == VinylType.Text ? new DecalSaveText { general = save, fontId = old.textData?.FontId } : null;
            if (text != null) (save.type, save.FontSize) = (DecalType.Text, old.textData!.FontSize);
            activeDecals.Insert(below++, new Vinyl(NewId(), save) { Surface = Surfaces.Body, Text = text, IsOlder = true });
        }
    }

    void NoteMotion()
    {
        hasMoving = activeDecals.Exists(static vinyl => DecalAnimator.Moves(vinyl.Save));
        hasSound = false;
        foreach (Vinyl vinyl in activeDecals)
        {
            if (!vinyl.IsSound) continue;
            hasSound = true;
            if (!played) vinyl.Hear([], 0);
        }
    }

    static string NewId() => Guid.NewGuid().ToString();

    void SetLayer(int place)
    {
        if (Edited is not { } vinyl) return;
        activeDecals.Remove(vinyl);
        activeDecals.Insert(place, vinyl);
        Renew(vinyl.Surface, vinyl.Place, vinyl.Reach);
    }

    void Renew(StickySurface surface, Vector3 middle = default, float radius = 0)
    {
        overlays.Clear();
        double now = Stage.Clock.Seconds;
        foreach (Vinyl vinyl in activeDecals)
            if (vinyl.Surface == surface)
                overlays.Add(vinyl.Stick(DecalAnimator.Moves(vinyl.Save) ? DecalAnimator.At(vinyl.Save, now) : VinylMotion.None));
        surface.Stick(CollectionsMarshal.AsSpan(overlays), middle, radius);
    }

    /// <summary>A window takes it only when there is room, and only what is meant for windows.</summary>
    bool Aim(Vinyl vinyl, Vector3 from, Vector3 way, bool isNew)
    {
        DecalSave save = vinyl.Save;
        Vector3 place, normal;
        SkinHit hit = default;
        if (save.type is DecalType.OnGlass or DecalType.Equalizer)
        {
            if (Surfaces.MeetGlass(from, way, out place, out normal) is not { } pane) return false;
            if (vinyl.Glass != pane.Save)
            {
                if (pane.Save!.decals.Count >= MaxDecalsOnGlass) return false;
                vinyl.Glass?.decals.Remove(save);
                (vinyl.Glass, vinyl.Surface) = (pane.Save, pane.Surface);
            }
            if (isNew && pane.Meet(Surfaces.InCar(from), Vector3.Normalize(pane.Center - Surfaces.InCar(from)), out float far, out normal))
            {
                place = Surfaces.InCar(from) + Vector3.Normalize(pane.Center - Surfaces.InCar(from)) * far;
                save.sizeX = save.sizeY = MathF.Max(pane.Height, 0.2f) / (Vinyl.PictureSize * Vinyl.PixelSize);
            }
        }
        else if (Surfaces.MeetPaint(from, way, out hit) is { } paint) (place, normal, vinyl.Surface) = (hit.Place, isNew ? hit.Normal : Surfaces.FacingAt(from, way, hit), paint);
        else if (isNew || !Pass(vinyl, from, way, out place, out normal)) return false;

        (Vector3 up, Vector3 turned) = isNew ? default : (vinyl.Up, vinyl.Normal);
        (vinyl.Place, vinyl.Normal, save.decalPointIndex) = (place, normal, (int)VinylPoints.Of(place, normal));
        save.position = new Vector3((hit.TexturePlace - new Vector2(0.5f)) * StickySurfaces.BodyPicture, 0);
        // Round an edge it goes on as it went, but on a side it stands as straight as the hand has put it, whichever way it came.
        if (!isNew && IsUpright(normal)) save.angle = lean;
        else if (!isNew) vinyl.Up = Vector3.Transform(up, Between(turned, normal));
        else if (normal.Y > 0.7f) vinyl.Up = UpFor(car.Transform.DirectionToLocal(way));
        return true;
    }

    /// <summary>What lies flat is put so that whoever looks at it can read it, straight to the car.</summary>
    static Vector3 UpFor(Vector3 way) => MathF.Abs(way.X) > MathF.Abs(way.Z) ? new Vector3(MathF.Sign(way.X), 0, 0) : new Vector3(0, 0, MathF.Sign(way.Z));

    static Quaternion Between(Vector3 from, Vector3 to)
    {
        Vector3 axis = Vector3.Cross(from, to);
        float length = axis.Length();
        return length < 1e-5f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis / length, MathF.Atan2(length, Vector3.Dot(from, to)));
    }

    /// <summary>On a hood, which slopes a little to all sides, nothing is ever quite straight.</summary>
    static float LeanOf(Vinyl vinyl)
    {
        const float Slope = 25; // degrees
        if (IsUpright(vinyl.Normal)) return vinyl.Save.angle;
        float rest = vinyl.Save.angle - 90 * MathF.Round(vinyl.Save.angle / 90);
        return MathF.Abs(rest) < Slope ? 0 : rest;
    }

    static bool IsUpright(Vector3 normal) => normal.Y < 0.7f;

    /// <summary>Over lamps, handles and windows a vinyl slides on as if there were paint.</summary>
    bool Pass(Vinyl vinyl, Vector3 from, Vector3 way, out Vector3 place, out Vector3 normal)
    {
        const float Farthest = 0.5f;
        (Vector3 start, Vector3 along) = (Surfaces.InCar(from), car.visibleRoot.Transform.DirectionToLocal(way));
        normal = vinyl.Normal;
        float towards = -Vector3.Dot(along, normal);
        place = start + along * (Vector3.Dot(start - vinyl.Place, normal) / towards);
        return towards > 0.2f && Vector3.Distance(place, vinyl.Place) < Farthest;
    }
}
