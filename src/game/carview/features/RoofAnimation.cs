namespace Kestrum;

/// <summary>A top of cloth on hoops, which slides back into its cover and out of it again.</summary>
public sealed class RoofAnimation : Component, ICarFeature, IEveryFrame, IChecked
{
    const string Glass = "glass";
    const int Corners = 15, WindowFrom = 5;
    const float Square = 0.42f, Leans = 0.36f, Thick = 0.012f, Sags = 0.05f, Sinks = 0.09f, Beside = 0.02f;

    /// <summary>From the windshield to the cover, seen from the car: how far ahead, where its sides end, its top, and half its width.</summary>
    public List<Vector4> hoops = [];

    /// <summary>How far the first one reaches forwards in its middle, as the windshield does, and the last one backwards.</summary>
    public float bow;

    /// <summary>Behind which of them there is glass.</summary>
    public List<int> window = [];

    /// <summary>Of the model, for the cloth.</summary>
    public string material = "vinyl";

    /// <summary>In seconds.</summary>
    public float duration = 2.4f;
    public SoundID? sound;

    CarView? car;
    MeshView cloth = null!;
    MeshVertex[] corners = [];
    float folded = 1;

    /// <summary>Up or down, from the driver's seat.</summary>
    public void ToggleRoof()
    {
        if (car == null) return;
        if (!car.State.roofOpened) FoldRoof();
        else if (HasStrobeOnRoof()) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("remove_strobe", 2, 1));
        else UnfoldRoof();
    }

    /// <summary>Away: the sky is above.</summary>
    public void FoldRoof() => Move(isOpen: true);
    public void UnfoldRoof() => Move(isOpen: false);

    /// <summary>A light sits where the cloth has to go.</summary>
    public bool HasStrobeOnRoof()
    {
        for (int i = 0; car!.Accessories.strobeLight.GetStrobe(i) is { } strobe; i++)
        {
            Vector3 place = car.visibleRoot.Transform.PointToLocal(strobe.Transform.Position);
            if (place.Z < hoops[0].X + bow && place.Z > hoops[^1].X - Beside && MathF.Abs(place.X) < hoops[^1].W + Beside) return true;
        }
        return false;
    }

    public void Init(CarModel model)
    {
        if (hoops.Count < 2 || FindSlot(model.View.bodyRoot, material) is not { } slot || FindSlot(model.Find("windshield"), Glass) is not { } glass) return;
        (car, model.View.roof) = (model.View, this);
        corners = new MeshVertex[hoops.Count * Corners * 2];
        Shape();
        // As long as it is up it reaches farther than at any other time.
        (folded, float was) = (0, folded);
        Shape();
        cloth = model.Visible.AddChild("soft top").Add(new MeshView { Mesh = new Mesh([.. corners], Triangles(), Parts(), [slot, glass]), Enabled = false });
        folded = was;
        car.State.roofOpened = true;
    }

    public void EveryFrame(float seconds)
    {
        if (car == null) return;
        float wanted = car.State.roofOpened ? 1 : 0;
        if (folded == wanted) return;
        folded = Smooth.Towards(folded, wanted, seconds / duration);
        cloth.Enabled = folded < 1;
        Shape();
        cloth.Mesh!.Reshape(corners);
    }

    void IChecked.Check(Complaints complaints)
    {
        if (hoops.Count < 2) complaints.Add(nameof(hoops), "cloth needs two hoops at least");
        if (FindSlot(Object.FindBelow("base"), material) == null) complaints.Add(nameof(material), $"the shell of this car has no material '{material}'; take one of its own");
    }

    void Move(bool isOpen)
    {
        if (car == null || car.State.roofOpened == isOpen) return;
        car.State.roofOpened = isOpen;
        SoundManager.Inst?.PlayAt(sound, cloth.Transform.PointToWorld(new Vector3(0, hoops[^1].Z, hoops[^1].X)));
    }

    void Shape()
    {
        float away = folded * folded * (3 - 2 * folded);
        for (int hoop = 0; hoop < hoops.Count; hoop++)
        {
            // The hoops slide along the line that the cloth has when it is up, and the cloth between them hangs down.
            float place = hoop + (hoops.Count - 1 - hoop) * away;
            int next = Math.Min((int)place, hoops.Count - 2);
            Vector4 at = Vector4.Lerp(hoops[next], hoops[next + 1], place - next);
            float lower = (hoop % 2 == 1 ? Sags * MathF.Sin(away * MathF.PI) : 0) + Sinks * MathF.Max(away * 4 - 3, 0);
            for (int i = 0; i < Corners; i++)
            {
                float angle = MathF.PI * i / (Corners - 1), cos = MathF.Cos(angle), sin = MathF.Sin(angle);
                float above = MathF.Pow(MathF.Max(sin, 0), Square) * (at.Z - at.Y), side = MathF.CopySign(MathF.Pow(MathF.Abs(cos), Square), cos);
                var corner = new Vector3(side * (at.W - above * Leans), at.Y + above - lower, at.X + (1 - side * side) * bow * (1 - 2 * place / (hoops.Count - 1)));
                corners[(hoop * Corners + i) * 2] = new MeshVertex(corner, Vector3.UnitY);
            }
        }
        for (int hoop = 0; hoop < hoops.Count; hoop++)
            for (int i = 0; i < Corners; i++)
            {
                Vector3 along = Place(Math.Min(hoop + 1, hoops.Count - 1), i) - Place(Math.Max(hoop - 1, 0), i), across = Place(hoop, Math.Min(i + 1, Corners - 1)) - Place(hoop, Math.Max(i - 1, 0));
                Vector3 normal = Vector3.Normalize(Vector3.Cross(across, along) + new Vector3(0, 1e-7f, 0)), place = Place(hoop, i);
                corners[(hoop * Corners + i) * 2] = new MeshVertex(place, normal);
                corners[(hoop * Corners + i) * 2 + 1] = new MeshVertex(place - normal * Thick, -normal);
            }

        Vector3 Place(int hoop, int i) => corners[(hoop * Corners + i) * 2].Position;
    }

    /// <summary>The cloth first, then the window in it.</summary>
    int[] Triangles() => [.. Cells(isWindow: false), .. Cells(isWindow: true)];

    MeshPart[] Parts()
    {
        int cloth = Cells(isWindow: false).Count();
        return [new MeshPart(0, 0, cloth), new MeshPart(1, cloth, Cells(isWindow: true).Count())];
    }

    IEnumerable<int> Cells(bool isWindow)
    {
        for (int hoop = 0; hoop < hoops.Count - 1; hoop++)
            for (int i = 0; i < Corners - 1; i++)
            {
                if ((window.Contains(hoop) && i >= WindowFrom && i < Corners - 1 - WindowFrom) != isWindow) continue;
                int a = (hoop * Corners + i) * 2, b = a + 2, c = a + Corners * 2, d = c + 2;
                foreach (int corner in (int[])[a, b, c, b, d, c, a + 1, c + 1, b + 1, b + 1, c + 1, d + 1]) yield return corner;
            }
    }

    static MeshSlot? FindSlot(SceneObject? on, string name) => on?.Get<MeshView>()?.Mesh?.Slots.FirstOrDefault(slot => slot.Name == name);
}
