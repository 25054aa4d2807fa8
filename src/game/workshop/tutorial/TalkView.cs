namespace Kestrum;

/// <summary>Shows the player whom or what the talk is about, as it looks from his side.</summary>
[Needs<VirtualCamera>]
public sealed class TalkView : Component
{
    // What people look at lies near the top of a thing; the lower part of the picture belongs to the words.
    const float BelowTop = 0.35f, Lower = 0.16f, Nearest = 0.9f, ForEachMeter = 0.5f, LeastShare = 0.6f, FaceAboveNeck = 0.1f;

    readonly List<Collider> colliders = [];

    /// <summary>Stays with the player's own eyes when there is nothing to show, or something in the way.</summary>
    public void ShowAt(SceneObject? thing, Vector3 eyes)
    {
        Object.Active = false;
        if (thing == null || !thing.IsAlive() || FindPlace(thing, eyes) is not { } view) return;
        Transform.SetPose(view.Place, (view.Seen - view.Place).LookRotation());
        Object.Active = true;
    }

    /// <summary>Somebody who talks with the player. Over a counter he is seen from where the player stands.</summary>
    public void ShowFace(SceneObject person, Vector3 eyes)
    {
        ShowAt(person, eyes);
        if (Object.Active || person.FindBelow("head") is not { } head) return;
        Vector3 face = head.Transform.Position + FaceAboveNeck * Vector3.UnitY;
        Transform.SetPose(eyes, (face - Lower * Vector3.Distance(eyes, face) * Vector3.UnitY - eyes).LookRotation());
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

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
}
