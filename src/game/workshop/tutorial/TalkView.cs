namespace Kestrum;

/// <summary>Shows the player whom or what the talk is about, as it looks from his side.</summary>
[Needs<VirtualCamera>]
public sealed class TalkView : Component, ILateFrame
{
    // What people look at lies near the top of a thing; the lower part of the picture belongs to the words.
    const float BelowTop = 0.35f, Lower = 0.1f, Nearest = 0.9f, ForEachMeter = 0.5f, LeastShare = 0.6f;
    const float FaceAboveNeck = 0.1f, FromFace = 1.5f, NearFace = 1.1f, NearestFace = 0.85f;

    /// <summary>In metres, from the neck to the chest, and above whatever somebody wears on his head.</summary>
    const float Chest = 0.38f, AboveHat = 0.04f;

    /// <summary>Of the picture's half height: how far down the chest may reach, since the words begin below that.</summary>
    const float ChestAt = 0.42f;

    /// <summary>In degrees; nobody is looked at through a spyglass.</summary>
    const float Narrowest = 34;

    /// <summary>In a car, from his face: to the windshield, and to the middle between the seats.</summary>
    static readonly Vector3 besideDriver = new(0.42f, 0.04f, 0.6f);

    /// <summary>In metres: whoever has gone so far is looked at anew.</summary>
    const float GoesOff = 0.5f;

    /// <summary>Shares a second: somebody who danced still straightens up.</summary>
    const float FollowsHead = 2;

    // Boards and gutters reach past the walls that they hang on.
    static readonly float[] shoulders = [0.45f, 0.18f];

    /// <summary>Between the rays to face and shoulders a post would fit.</summary>
    const float Post = 0.22f;
    static readonly float[] lifts = [0.05f, 0.4f, 0.75f];
    static readonly float[] asides = [0, 0.35f, -0.35f, 0.7f, -0.7f, 1.05f, -1.05f, 1.4f, -1.4f, 1.75f, -1.75f];

    const int SidesOfPart = 12;

    /// <summary>Of the sun's light, for which the lamp of this view needs so much less.</summary>
    const float SparedBySun = 1.5f, FarthestShade = 60;

    /// <summary>As much as a weak sun: what Benno's own lamps do for his face.</summary>
    const float LampsAtHome = 1.2f;

    readonly List<Collider> colliders = [];
    readonly List<MeshView> bodies = [];
    float? wholeLight;
    SceneObject? person;
    Transform head = null!;
    Vector3 stood, framed, neck;
    float hat;

    /// <summary>Of the picture's half height: how far up the hat may reach.</summary>
    public float hatAt = 0.95f;

    /// <summary>Only lamps shine here, whatever the sun does.</summary>
    public bool isIndoors;

    VirtualCamera Lens => field ??= Object.Get<VirtualCamera>()!;

    Lamp? Lamp => field ??= Object.GetInTree<Lamp>(includeInactive: true);

    /// <summary>Stays with the player's own eyes when there is nothing to show, or something in the way.</summary>
    public void ShowAt(SceneObject? thing, Vector3 eyes)
    {
        (Object.Active, person) = (false, null);
        if (thing == null || !thing.IsAlive() || FindPlace(thing, eyes) is not { } view) return;
        Transform.SetPose(view.Place, (view.Seen - view.Place).LookRotation());
        Object.Active = true;
    }

    /// <summary>Whoever hears of a part wants to see it, also when the car stands between.</summary>
    public void ShowFromSomewhere(SceneObject part, Vector3 eyes)
    {
        Vector3 toEyes = eyes - part.Transform.Position;
        for (int side = 1; side < SidesOfPart && !Object.Active; side++)
            ShowAt(part, part.Transform.Position + Vector3.Transform(toEyes, Quaternion.CreateFromAxisAngle(Vector3.UnitY, (side + 1) / 2 * (side % 2 == 0 ? -1 : 1) * MathF.Tau / SidesOfPart)));
    }

    /// <summary>Somebody who talks with the player, past whatever stands between them.</summary>
    public void ShowFace(SceneObject person, Vector3 eyes)
    {
        if (person.FindBelow("head") is not { Transform: var head }) return;
        (this.person, this.head, neck, stood, framed) = (person, head, head.Position, person.Transform.Position, person.Transform.Position);
        hat = MathF.Max(ReachAbove(head), 2 * FaceAboveNeck) + AboveHat;
        Vector3 face = neck + FaceAboveNeck * Vector3.UnitY;
        Vector3 place = person.Get<NpcController>() is { npcState.Flags.IsInCar: true } ? FromDriver(person.Transform, face, eyes) : FindFreeView(person, face, eyes) ?? eyes;
        Frame(place);
        if (Lamp is { } lamp) lamp.Brightness = MathF.Max((wholeLight ??= lamp.Brightness) - SparedBySun * SunOn(person, face, place), 0);
        Object.Active = true;
    }

    public void Hide() => (Object.Active, person) = (false, null);

    /// <summary>Goes along with whoever is driven about while he talks.</summary>
    public void LateFrame(float seconds)
    {
        if (!person.IsAlive()) return;
        Vector3 now = person.Transform.Position, gone = now - stood;
        (stood, neck) = (now, Vector3.Lerp(neck + gone, head.Position, 1 - MathF.Exp(-FollowsHead * seconds)));
        if (Vector3.DistanceSquared(now, framed) > GoesOff * GoesOff) ShowFace(person, Transform.Position + gone);
        else Frame(Transform.Position + gone);
    }

    /// <summary>From hat to chest, above the words.</summary>
    void Frame(Vector3 place)
    {
        Vector3 ahead = (neck - place) with { Y = 0 };
        float far = ahead.Length(), up = MathF.Atan2(neck.Y + hat - place.Y, far), whole = up - MathF.Atan2(neck.Y - Chest - place.Y, far), half = whole;
        // Near the border of a picture an angle takes more room than in its middle.
        for (int i = 0; i < 4; i++) half *= whole / (MathF.Atan(hatAt * half) + MathF.Atan(ChestAt * half));
        half = MathF.Max(half, MathF.Tan(Narrowest / 2 * MathF.PI / 180));
        (float rise, float flat) = MathF.SinCos(up - MathF.Atan(hatAt * half));
        Transform.SetPose(place, (ahead / far * flat + rise * Vector3.UnitY).LookRotation());
        Lens.FieldOfView = 2 * MathF.Atan(half) * 180 / MathF.PI;
    }

    float ReachAbove(Transform head)
    {
        bodies.Clear();
        person!.GetInTree(bodies);
        float most = 0;
        foreach (MeshView body in bodies) most = MathF.Max(most, body.ReachAbove(head));
        return most;
    }

    /// <summary>Between the seats, where nothing stands.</summary>
    static Vector3 FromDriver(Transform seated, Vector3 face, Vector3 eyes)
    {
        float side = MathF.Sign(Vector3.Dot(eyes - face, seated.Right));
        return face + seated.Right * (side * besideDriver.X) + Vector3.UnitY * besideDriver.Y + seated.Forward * besideDriver.Z;
    }

    /// <summary>On the side of the face that one sees from there.</summary>
    float SunOn(SceneObject person, Vector3 face, Vector3 from)
    {
        // A ray finds its way through a pane that throws a shadow.
        if (isIndoors || person.Get<AssistantAI>()?.IsAtHome(person.Transform.Position) == true) return LampsAtHome;
        if (Stage.Scenes.FindFirst<SunLight>() is not { } sun) return 0;
        float share = Vector3.Dot(-sun.Transform.Forward, Vector3.Normalize(from - face));
        bool isInShade = share <= 0 || Stage.Physics.Ray(face, -sun.Transform.Forward, FarthestShade, new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false, Except: person), out _);
        return isInShade ? 0 : share * sun.Brightness;
    }

    /// <summary>Rather from the side than from near, and rather from near than over what lies on a counter.</summary>
    Vector3? FindFreeView(SceneObject person, Vector3 face, Vector3 eyes)
    {
        float usual = Math.Clamp(Vector3.Distance(eyes, face), NearFace, FromFace);
        foreach (float lift in lifts)
        {
            Vector3 way = Vector3.Normalize(Vector3.Normalize((eyes - face) with { Y = 0 }) with { Y = lift });
            foreach (float shoulder in shoulders)
                foreach (float distance in (ReadOnlySpan<float>)[usual, NearestFace])
                    foreach (float aside in asides)
                    {
                        Vector3 turned = Vector3.Transform(way, Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside)), across = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, turned)) * shoulder;
                        if (IsFree(person, face, turned, distance, Math.Min(Post, shoulder)) && IsFree(person, face + across, turned, distance) && IsFree(person, face - across, turned, distance)) return face + turned * distance;
                    }
        }
        return null;
    }

    (Vector3 Place, Vector3 Seen)? FindPlace(SceneObject thing, Vector3 eyes)
    {
        colliders.Clear();
        thing.GetInTree(colliders);
        if (colliders.Count == 0) return null;
        (Vector3 least, Vector3 most) = (colliders[0].Bounds.Min, colliders[0].Bounds.Max);
        foreach (Collider collider in colliders) (least, most) = (Vector3.Min(least, collider.Bounds.Min), Vector3.Max(most, collider.Bounds.Max));

        Vector3 size = most - least, seen = ((least + most) / 2) with { Y = most.Y - Math.Min(BelowTop, size.Y / 2) };
        float distance = Nearest + size.Length() * ForEachMeter;
        Vector3 way = Vector3.Normalize(eyes - seen);
        if (Stage.Physics.Ray(seen, way, distance, new HitFilter(LayerMask.All, WithTriggers: false, Except: thing), out Hit hit))
        {
            if (hit.Distance < distance * LeastShare) return null;
            distance = hit.Distance * 0.95f;
        }
        return (seen + way * distance, seen - Vector3.UnitY * (Lower * distance));
    }

    bool IsFree(SceneObject person, Vector3 from, Vector3 way, float distance, float wide = 0)
    {
        var things = new HitFilter(LayerMask.All, WithTriggers: false, Except: person);
        bool isHidden = wide > 0 ? Stage.Physics.SphereCast(from, wide, way, distance, things, out Hit hit) : Stage.Physics.Ray(from, way, distance, things, out hit);
        return !isHidden || hit.Object.GetUpwards<PlayerController>() != null;
    }
}
