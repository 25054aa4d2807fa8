namespace Kestrum;

/// <summary>Looks for solid things on the roads of all races: whoever drives by himself would run into them, and so would the player. Boards beside them point along the way.</summary>
static class RoadsOfRaces
{
    const float Every = 2, FromKerb = 0.7f, Lowest = 0.45f, Highest = 1.5f; // metres
    const float Light = 60; // kg; that gives way
    const float Level = 0.8f; // how far up it looks
    const float FromSign = 6; // metres to its middle

    public static List<Mistake> Check(Content content)
    {
        List<Mistake> mistakes = [];
        // Places without a game in them have much to say.
        TextWriter screen = Console.Out;
        Console.SetOut(TextWriter.Null);
        List<RaceMeta> races = [.. content.Asset<CareerDb>("career/career").chapters.SelectMany(static chapter => chapter.levels).SelectMany(static level => level.raceMetas), content.Asset<RaceMeta>("career/race_moll")];
        var arrows = new ArrowsOfRaces(content);
        foreach (IGrouping<ERaceSceneType, RaceMeta> place in races.GroupBy(static race => race.scene))
        {
            using var stage = new Stage(content);
            SceneObject ground = content.Template(place.Key switch { ERaceSceneType.City => "world/harbor", ERaceSceneType.RaceTrack => "world/pan", _ => "world/yard" }).Spawn();
            stage.RunFrame(0.02f);
            foreach (RaceMeta race in place.DistinctBy(static race => race.splineData))
            {
                var line = new DrivingLine(race.splineData);
                foreach (string thing in On(stage, line)) mistakes.Add(new Mistake($"content/{race.splineData.Path}.jsonc", 1, thing));
                SceneObject course = content.Template($"scenes/{race.racePathSceneName}").Spawn();
                foreach (string sign in InTheWay(course, line).Concat(arrows.Against(line, ground, course))) mistakes.Add(new Mistake($"content/scenes/{race.racePathSceneName}.jsonc", 1, sign));
                course.Destroy();
            }
        }
        Console.SetOut(screen);
        return mistakes;
    }

    static IEnumerable<string> On(Stage stage, DrivingLine line)
    {
        HashSet<SceneObject> told = [];
        HashSet<Collider> ground = GroundOf(stage, line);
        var found = new Collider[8];
        for (float along = 0; along < line.Length; along += Every)
        {
            float left = MathF.Max(line.LeftRoom(along) - FromKerb, 0.9f), right = MathF.Max(line.RightRoom(along) - FromKerb, 0.9f);
            Vector3 middle = line.Place(along, (right - left) / 2) + (Lowest + Highest) / 2 * Vector3.UnitY;
            int count = stage.Physics.OverlapBox(middle, new Vector3(left + right, Highest - Lowest, Every), line.Forward(along).LookRotation(), new HitFilter(LayerMask.Walkable, WithTriggers: false), found);
            foreach (Collider collider in found.AsSpan(0, count).ToArray())
                if (!ground.Contains(collider) && !GivesWay(collider) && told.Add(collider.Object))
                    yield return $"'{collider.Object.Path}' stands on the road, {along:0} m from the start, at {middle.X:0}, {middle.Z:0}; move it, or let the line leave it room";
        }
    }

    /// <summary>What a race sets up for itself is light, but whoever keeps to the line knocks none of it over.</summary>
    static IEnumerable<string> InTheWay(SceneObject course, DrivingLine line)
    {
        List<Quorv_Prop> signs = [];
        course.GetInTree(signs, includeInactive: true);
        foreach (Quorv_Prop sign in signs)
            if (MathF.Abs(line.Aside(sign.Transform.Position, line.Find(sign.Transform.Position))) < FromSign)
                yield return $"'{sign.Object.Name}' stands on the line that drivers take; keep {FromSign} m away from it";
    }

    static bool GivesWay(Collider collider) => collider.Body is { Motion: Motion.Dynamic, Mass: < Light } || collider.Object.GetUpwards<Quorv_Prop>() != null || collider.Object.GetUpwards<IFragile>() != null;

    /// <summary>What one drives on: a banked bend rises beside the line with its kerb, and is no wall.</summary>
    static HashSet<Collider> GroundOf(Stage stage, DrivingLine line)
    {
        HashSet<Collider> ground = [];
        for (float along = 0; along < line.Length; along += Every)
            foreach (float aside in (ReadOnlySpan<float>)[-line.LeftRoom(along), 0, line.RightRoom(along)])
                if (stage.Physics.Ray(line.Place(along, aside) + Highest * Vector3.UnitY, -Vector3.UnitY, 3, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit hit) && hit.Normal.Y > Level)
                    ground.Add(hit.Collider);
        return ground;
    }
}
