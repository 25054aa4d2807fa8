/*
 * Sorts the painters of a car by color section, so that each section can be painted on its own.
 * FillColorSections empties the sections and links them to their saved colors, collects the
 * painters of the whole body, and then lists those of certain places a second time under their own
 * section. Bumpers, grille and wheels without real painters may get PlainPainter ones for their
 * bare materials. The lists live in car.Colors, and parts that come later are missing from them
 * until this runs again.
 */
namespace Kestrum;

public sealed partial class CarAssembler
{
    /// <summary>What these sections are made of where they wear no paint.</summary>
    static readonly string[] rims = ["alloy", "plastic_white"], plastics = ["plastic_black", "gloss_black"];

    /// <summary>Tells each section of the body which surfaces it colors, and where its color is saved.</summary>
    public static void FillColorSections(CarView car, CarData carData)
    {
        foreach ((EColorSection section, CarPartColor color) in new (EColorSection, CarPartColor)[]
        {
            (EColorSection.All, carData.bodyColor), (EColorSection.BumperFront, carData.bumberFrontColor), (EColorSection.BumperBack, carData.bumberBackColor),
            (EColorSection.Spoiler, carData.spoilerColor), (EColorSection.Wheels, carData.wheelsColor), (EColorSection.Hood, carData.hoodColor),
            (EColorSection.Trunk, carData.trunkColor), (EColorSection.Grille, carData.grilleColor),
        })
        {
            car.Colors.colorSections[section].painters.Clear();
            car.Colors.colorSections[section].colorData = color;
        }
        List<MeshPainter> all = car.Colors.colorSections[EColorSection.All].painters;
        car.visibleRoot.GetInTree(all, includeInactive: true);
        // What lies beside the car has its color, too.
        foreach (MainCarPart part in car.carParts)
            if (!part.Object.IsWithin(car.visibleRoot))
                part.Object.GetInTree(all, includeInactive: true);

        // Left in, these would take the color of the whole body, and bare plastic or rims would
        // change along with it.
        all.RemoveAll(static painter => painter is PlainPainter);

        Add(EColorSection.BumperFront, "bumper front");
        Add(EColorSection.BumperBack, "bumper back");
        Add(EColorSection.Grille, "grille");
        Add(EColorSection.Spoiler, "spoiler");
        Add(EColorSection.Hood, "hood");
        Add(EColorSection.Trunk, "trunk");
        Add(EColorSection.Wheels, WheelsList);
        AddPlain(EColorSection.BumperFront, plastics, "bumper front");
        AddPlain(EColorSection.BumperBack, plastics, "bumper back");
        AddPlain(EColorSection.Grille, plastics, "grille");
        AddPlain(EColorSection.Wheels, rims, WheelsList);

        void Add(EColorSection section, params ReadOnlySpan<string> places)
        {
            foreach (MainCarPart part in PartsOf(places)) part.Object.GetInTree(car.Colors.colorSections[section].painters, includeInactive: true);
        }

        void AddPlain(EColorSection section, string[] materials, params ReadOnlySpan<string> places)
        {
            List<MeshPainter> painters = car.Colors.colorSections[section].painters;
            // The first painter decides: a front bumper with a real one is left as it is, while an
            // empty list, or one that begins with a PlainPainter, goes on to the bare materials.
            if (painters.Count > 0 && painters[0] is not PlainPainter) return;
            foreach (MainCarPart part in PartsOf(places))
                if (PlainPainter.Of(part.Object, materials) is { } painter)
                    MiscUtils.SafeAdd(painters, painter);
        }

        List<MainCarPart> PartsOf(ReadOnlySpan<string> places)
        {
            var found = new List<MainCarPart>();
            // A place that is not in allCarParts, or a car without an Assembler, adds nothing, and
            // the section may stay empty.
            foreach (string place in places)
                if (car.Assembler?.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) == true)
                    found.AddRange(parts.allObjs.Values);
            return found;
        }
    }
}
