/*
 * Checks one car's kits and gathers what it finds in Complaints. Run first looks up the texts of
 * the shop items, then loads the model of each part in configsMap and compares it with its place.
 */
namespace Kestrum;

/// <summary>Proves that whatever a car's kit shop sells has a name and can be fitted, down to the last bolt.</summary>
static class KitsCheck
{
    public static void Run(ECarID car, KitsDB kits, Complaints complaints)
    {
        foreach (BodyKitsItemData item in kits.kitsShopDb.shopMeta.Values)
        {
            RLM.CheckText(complaints, "kits", item.name);
            // Nitro bottles are let off the description text, but not the name.
            if (item.category != EKitCategory.Nitro) RLM.CheckText(complaints, "kits", $"{item.name}_about");
        }
        foreach ((string uid, PartInstallConfig part) in kits.configsMap)
            try
            {
                SceneObject model = complaints.Content.Template(part.Model).Root;
                // Bolts are the children with ScrewView.Mark in their names: three of them on a
                // place that takes four is a complaint.
                int bolts = model.Children.Count(child => child.Name.Contains(ScrewView.Mark, StringComparison.Ordinal));
                if (bolts != part.Place.AmountOfInteractionForAssemble) Complain($"has {bolts} bolts, but its place on {car} takes {part.Place.AmountOfInteractionForAssemble}");
                if (model.Get<MeshView>()?.Mesh is not { Pieces.Length: > 0 }) Complain("has no hull, so nobody could touch it");

                void Complain(string what) => complaints.Add("kits", $"the model '{part.Model}' of '{uid}' {what}");
            }
            catch (ContentException missing)
            {
                // Caught inside the loop, so one missing model does not keep the remaining parts
                // from being checked.
                complaints.Add("kits", $"'{uid}' has no model: {missing.Message}");
            }
    }
}
