/*
 * Turns the children of a kit scene into car parts and lists them in the scene's CarPartsViews.
 * The child's name is the key into the kit database, at creation as well as in Check, which
 * reports what doesn't match.
 */
namespace Kestrum;

/// <summary>On a scene of parts that are bought: makes a part of each child, which is called like the part's uid.</summary>
public sealed class KitMaker : Component, IChecked
{
    protected override void OnCreated()
    {
        var views = Object.GetOrAdd<CarPartsViews>();
        foreach (SceneObject child in Object.Children.ToArray())
            if (GameWorld.GetOrMake().kitsMetaDb.kitMetaData.TryGetValue(child.Name, out CarDetailStateConfig? config))
                views.installedBodykits.Add(PartMaker.MakePart(child, config));
    }

    public void Check(Complaints complaints)
    {
        KitsMetaDb known = complaints.Content.Asset<KitsMetaDb>(KitsMetaDb.File);
        foreach (SceneObject child in Object.Children)
        {
            if (!known.kitMetaData.TryGetValue(child.Name, out CarDetailStateConfig? config))
            {
                complaints.Add(child.Name, $"nothing says where '{child.Name}' goes; add it to {KitsMetaDb.File}");
                continue;
            }
            // Counts direct children only, so a bolt nested deeper is missed and the numbers
            // differ.
            int bolts = child.Children.Count(bolt => bolt.Name.Contains(PartMaker.BoltMark));
            if (bolts != config.AmountOfInteractionForAssemble) complaints.Add(child.Name, $"'{child.Name}' has {bolts} bolts in the model, but {config.AmountOfInteractionForAssemble} by the rules");
        }
    }
}
