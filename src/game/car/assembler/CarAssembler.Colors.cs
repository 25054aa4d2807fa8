/*
 * Rebuilds the lists of painters that the car's color sections work on, and links sections to
 * their saved colors. The section All takes the painters of the whole visible car and of parts
 * lying outside it, so a painter can belong to All and to a section of its own. It has to run
 * again when parts are added, since the lists hold only what was there at the time.
 */
namespace Kestrum;

public sealed partial class CarAssembler
{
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
            // Emptied first, because painters are gathered anew below and a second call would
            // otherwise list them twice.
            car.colorSections[section].painters.Clear();
            car.colorSections[section].colorData = color;
        }
        List<MeshPainter> all = car.colorSections[EColorSection.All].painters;
        car.visibleRoot.GetInTree(all, includeInactive: true);
        // What lies beside the car has its color, too.
        foreach (MainCarPart part in car.carParts)
            if (!part.Object.IsWithin(car.visibleRoot))
                part.Object.GetInTree(all, includeInactive: true);

        Add(EColorSection.BumperFront, "bumper front");
        Add(EColorSection.BumperBack, "bumper back");
        Add(EColorSection.Spoiler, "spoiler");
        Add(EColorSection.Hood, "hood");
        Add(EColorSection.Trunk, "trunk");
        Add(EColorSection.Wheels, WheelsList);

        // Takes all parts known for a place, not just the current one, so a spare is colored along
        // with the one it may replace. Without an assembler nothing is added.
        void Add(EColorSection section, params ReadOnlySpan<string> places)
        {
            foreach (string place in places)
                if (car.Assembler?.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) == true)
                    foreach (MainCarPart part in parts.allObjs.Values)
                        part.Object.GetInTree(car.colorSections[section].painters, includeInactive: true);
        }
    }
}
