/*
 * Connects the editor's controls to the data of one shape. A control changes the data through
 * Change or ChangeLook, and Refresh then rebuilds the shape, reports a fault or points out a newly
 * chosen face, and writes the values back into the controls. The data is the only source for what
 * is shown, so a new control needs a handler in OnStarted and a line in ShowValues. The chosen
 * face is shared by most methods: -1 is the whole shape, 0 the top, 1 the bottom, and walls follow
 * from 2.
 */
namespace Kestrum;

/// <summary>Shapes prisms: corners and height on the left, the chosen face on the right. Without a chosen face its look is that of the whole shape.</summary>
public sealed class CustomMeshBuilderUI : Component
{
    const float StillAPress = 8; // pixels
    const string Folder = "shapes";

    [Authored] CustomMeshBuilder builder = null!;
    [Authored] MeshView chosenFace = null!;
    [Authored] Material chosenMaterial = null!;
    [Authored] InputUI inputUI = null!;
    [Authored] ShapePlanUI plan = null!;
    [Authored] MBTransformsUI transformsUI = null!;
    [Authored] PlayerMessages messages = null!;

    [Authored] Slider sliderCorners = null!, sliderR = null!, sliderH = null!;
    [Authored] Slider sliderAngleX = null!, sliderAngleY = null!, sliderAngleZ = null!;
    [Authored] MyButton rot90X = null!, rot90Y = null!, rot90Z = null!;
    [Authored] Slider scale = null!, tilt = null!, curvature = null!, ribbonThickness = null!, ribbonDepth = null!;
    [Authored] Toggle ribbon = null!;
    [Authored] Slider sliderMetallic = null!, sliderSmoothness = null!;
    [Authored] HueColorPicker colorPicker = null!;
    [Authored] Stepper faces = null!, texture = null!, saved = null!;
    [Authored] MyButton ownLook = null!, save = null!, open = null!;
    [Authored] InputField fileName = null!;

    /// <summary>What faces of this kind have.</summary>
    [Authored] List<SceneObject> ofBases = [], ofWalls = [], ofFaces = [];

    List<string> textures = [];
    /// <summary>
    /// The color last exchanged with the picker, in either direction.
    /// </summary>
    Color shownColor;
    Vector3 pressed;
    /// <summary>
    /// The second is the face that was last pointed out; Refresh compares the two to notice a new
    /// choice.
    /// </summary>
    int face = -1, shownFace = -1;

    MBData Data => builder.currentData;
    /// <summary>
    /// Needs a chosen face, since -1 is no index. Reading it may also lengthen the list of faces,
    /// with entries that have nothing special.
    /// </summary>
    MBFace Face => Data.Face(face);
    /// <summary>
    /// For a face without its own look this is the shared one, so changes have to go through
    /// ChangeLook.
    /// </summary>
    MBColorData Look => face < 0 ? Data.look : Face.look ?? Data.look;

    protected override void OnStarted()
    {
        // The empty name comes first, so that stepper value 0 means no texture.
        textures = ["", .. Stage.Content.Asset<ShapeChoices>(ShapeChoices.File).textures.Keys];
        if (Data.corners.Count == 0) Data.corners = MBData.Regular(6, 1);

        // A negative area means that the outline runs the wrong way. It is turned before Refresh
        // hands it to the builder.
        plan.Changed += () => { if (Outline2D.SignedArea(Data.corners) < 0) TurnRound(); Refresh(); };
        sliderCorners.Changed.Add(count => Change(() => Begin(MBData.Regular((int)count, sliderR.Value))));
        sliderR.Changed.Add(radius => Change(() => Widen(radius)));
        sliderH.Changed.Add(height => Change(() => Data.height = height));

        // These go straight to the builder, as turning needs no new mesh. The quarter turns below
        // go through Change, so that the sliders follow them.
        sliderAngleX.Changed.Add(builder.SetAngleX);
        sliderAngleY.Changed.Add(builder.SetAngleY);
        sliderAngleZ.Changed.Add(builder.SetAngleZ);
        rot90X.AddMainCallback(() => Change(() => builder.RotX(90)));
        rot90Y.AddMainCallback(() => Change(() => builder.RotY(90)));
        rot90Z.AddMainCallback(() => Change(() => builder.RotZ(90)));

        scale.Changed.Add(value => Change(() => Face.scale = value));
        tilt.Changed.Add(value => Change(() => Face.tilt = value));
        curvature.Changed.Add(value => Change(() => Face.curvature = value));
        // Switching off drops the band's values, and switching on begins with the defaults.
        ribbon.Changed.Add(isOn => Change(() => Face.ribbon = isOn ? new RibbonData() : null));
        // The band exists here because ShowValues hides this slider without one.
        ribbonThickness.Changed.Add(value => Change(() => Face.ribbon!.thickness = value));
        ribbonDepth.Changed.Add(value => Change(() => Face.ribbon!.depth = value));

        // The color is remembered before Refresh runs, so ShowValues finds nothing new to tell the
        // picker.
        colorPicker.ColorUpdated += color => ChangeLook(look => look.color = shownColor = color);
        sliderMetallic.Changed.Add(value => ChangeLook(look => look.metallic = value));
        sliderSmoothness.Changed.Add(value => ChangeLook(look => look.smoothness = value));
        texture.Changed.Add(value => ChangeLook(look => look.texture = textures[value]));
        ownLook.AddMainCallback(() => Change(() => Face.look = null));

        // Stepper value 0 is the whole shape, hence one less: 1 is the top, face 0.
        faces.Changed.Add(chosen => Change(() => face = chosen - 1));
        // That panel makes its changes itself and only needs the Refresh that follows, so the
        // change given here is empty.
        transformsUI.Init(builder, () => Change(static () => { }));
        save.AddMainCallback(Save);
        open.AddMainCallback(Open);
        inputUI.OnDownAnyArea += place => pressed = place;
        inputUI.OnUpAnyArea += Choose;
        RLM.OnUpdateAllTexts += Write;
        ListSaved();
        Refresh();
    }

    /// <summary>
    /// The event is static and would go on calling this component after its end.
    /// </summary>
    protected override void OnDestroyed() => RLM.OnUpdateAllTexts -= Write;

    void Write(int language) => Refresh();

    void Choose(Vector3 place)
    {
        if (Vector3.Distance(place, pressed) > StillAPress) return; // the camera was turned
        (Vector3 eye, Vector3 way) = Stage.Drawing.Camera!.RayAt(new Vector2(place.X, place.Y));
        // Pointing past the shape gives -1, which goes back to the whole shape.
        face = builder.FaceAt(eye, way);
        Refresh();
    }

    void Change(Action change)
    {
        change();
        Refresh();
    }

    /// <summary>Only for a moment, or nobody would see what it looks like.</summary>
    IEnumerator<Wait> PointOut(int chosen)
    {
        chosenFace.Mesh = chosen >= 0 ? builder.CoverOf(chosen, chosenMaterial) : null;
        yield return Wait.Seconds(0.6f);
        // If another face was pointed out during the wait, the cover is that one's and stays.
        if (chosen == shownFace) chosenFace.Mesh = null;
    }

    /// <summary>A face that is changed alone goes its own way from then on.</summary>
    void ChangeLook(Action<MBColorData> change)
    {
        // Starts as a copy of the shape's look, so that only the value being changed will differ.
        // A look that is already there is kept.
        if (face >= 0) Face.look ??= new MBColorData { color = Data.look.color, metallic = Data.look.metallic, smoothness = Data.look.smoothness, texture = Data.look.texture };
        Change(() => change(Look));
    }

    /// <summary>Other walls, other faces; top and bottom stay as they are.</summary>
    void Begin(List<Vector2> corners)
    {
        Data.corners = corners;
        // Removes what lies behind top and bottom. With 8 entries that is 6 from index 2; with a
        // single entry it is 0 from index 1, which keeps the call within the list.
        Data.faces.RemoveRange(Math.Min(MBData.FirstWall, Data.faces.Count), Math.Max(Data.faces.Count - MBData.FirstWall, 0));
        Data.attachments.RemoveAll(static thing => MBData.IsWall(thing.faceIndex));
        // The chosen wall may not exist any more.
        if (MBData.IsWall(face)) face = -1;
    }

    void Widen(float radius)
    {
        float now = RadiusOf(Data.corners);
        // One factor for all corners keeps the form: if the farthest is 2 away and 3 is wanted,
        // each is multiplied by 1.5. RadiusOf has a floor, so this does not divide by zero.
        for (int i = 0; i < Data.corners.Count; i++) Data.corners[i] *= radius / now;
    }

    /// <summary>Somebody drew them the other way round. Each wall stays where it is.</summary>
    void TurnRound()
    {
        Data.corners.Reverse();
        int walls = Data.corners.Count;
        // Called only to lengthen the list to all faces; the Reverse below would fail on a shorter
        // one.
        Data.Face(Data.FaceCount - 1);
        // Corners A B C D have the walls AB, BC, CD, DA. Turned round, D C B A has DC, CB, BA, AD:
        // the first three change places and the last stays, hence one less than the number of
        // walls.
        Data.faces.Reverse(MBData.FirstWall, walls - 1);
        // Follows the same swap: with four walls, face 2 becomes 4, 3 stays, 4 becomes 2, and 5 is
        // left out as the last.
        foreach (MBAttachmentData thing in Data.attachments)
            if (MBData.IsWall(thing.faceIndex) && thing.faceIndex < Data.FaceCount - 1) thing.faceIndex = MBData.FirstWall + walls - 2 - (thing.faceIndex - MBData.FirstWall);
    }

    static float RadiusOf(List<Vector2> corners) => MathF.Max(corners.Max(static corner => corner.Length()), 0.01f);

    /// <summary>
    /// Rebuilds first, because the plan, the cover and the panels all depend on the outcome. With a
    /// fault the new choice is not pointed out and shownFace stays, so that it happens at the first
    /// Refresh that succeeds.
    /// </summary>
    void Refresh()
    {
        EShapeFault fault = builder.Rebuild();
        // The data may have fewer walls than before.
        if (face >= Data.FaceCount) face = -1;
        plan.Show(Data, isSound: fault == EShapeFault.None);
        // Takes away the message about a fault that may be gone by now.
        messages.ClearQueueAndView();
        if (fault != EShapeFault.None) messages.PrintLocalized(new PrintMsgArgs($"shape_{fault}", 5, 0));
        else if (face != shownFace) StartRoutine(PointOut(shownFace = face));
        ShowValues();
    }

    /// <summary>
    /// Values are set quietly because an ordinary change would run the handlers and come back here
    /// through Refresh.
    /// </summary>
    void ShowValues()
    {
        bool isWall = MBData.IsWall(face), isBase = face >= 0 && !isWall;
        faces.Options =
        [
            .. new[] { "shape_whole", "shape_top", "shape_bottom" }.Select(RLM.Translate),
            .. Enumerable.Range(1, Data.corners.Count).Select(static wall => RLM.TranslateInsert("shape_wall", $"{wall}")),
        ];
        faces.SetQuietly(face + 1);
        foreach (SceneObject row in ofWalls) row.Active = isWall;
        foreach (SceneObject row in ofBases) row.Active = isBase;
        foreach (SceneObject row in ofFaces) row.Active = face >= 0;
        // The face is looked at only for top and bottom, so this also works with nothing chosen.
        ribbonThickness.Object.Active = ribbonDepth.Object.Active = isBase && Face.ribbon != null;
        sliderCorners.SetQuietly(Data.corners.Count);
        sliderR.SetQuietly(RadiusOf(Data.corners));
        sliderH.SetQuietly(Data.height);
        sliderAngleX.SetQuietly(Data.angles.X);
        sliderAngleY.SetQuietly(Data.angles.Y);
        sliderAngleZ.SetQuietly(Data.angles.Z);
        if (face >= 0)
        {
            scale.SetQuietly(Face.scale);
            tilt.SetQuietly(Face.tilt);
            curvature.SetQuietly(Face.curvature);
            ribbon.SetQuietly(Face.ribbon != null);
            ribbonThickness.SetQuietly(Face.ribbon?.thickness ?? 0);
            ribbonDepth.SetQuietly(Face.ribbon?.depth ?? 0);
            ownLook.SetInteractable(Face.look != null);
        }
        // Gray has no hue, so the picker must not be told what it has just said.
        if (Look.color != shownColor) colorPicker.SetColor(shownColor = Look.color);
        sliderMetallic.SetQuietly(Look.metallic);
        sliderSmoothness.SetQuietly(Look.smoothness);
        texture.Options = [.. textures.Select(static name => RLM.Translate(name == "" ? "shape_plain" : $"shape_{name}"))];
        // A texture that is not in the list shows as plain.
        texture.SetQuietly(Math.Max(textures.IndexOf(Look.texture), 0));
        transformsUI.Show(face);
        var values = new List<SliderValue>();
        Object.GetInTree(values);
        // Comes last, when the sliders have their new values.
        foreach (SliderValue value in values) value.Refresh();
    }

    void Save()
    {
        string name = fileName.Text.Trim();
        // Name, shape and file are tried in this order, and the first that fails ends the saving.
        // For a shape that cannot be built, Refresh shows the reason.
        if (!ShapeFile.IsName(name)) Say("shape_bad_name");
        else if (builder.Rebuild() != EShapeFault.None) Refresh();
        else if (!ShapeFile.TryWrite(name, Data, out string trouble)) Say(trouble);
        else
        {
            Stage.Content.Reload($"{Folder}/{name}");
            ListSaved(name);
            Say("shape_saved");
        }
    }

    void Open()
    {
        if (saved.Options.Count == 0) return;
        string name = saved.Options[saved.Value];
        // Nothing has been replaced yet at this point, so a file that cannot be read leaves the
        // present shape as it was.
        if (ShapeFile.Read(Stage.Content, name, out string trouble) is not { } data)
        {
            Say(trouble);
            return;
        }
        (builder.currentData, face) = (data, -1);
        fileName.SetQuietly(name);
        Refresh();
    }

    void ListSaved(string? chosen = null)
    {
        // Cuts off the folder and its slash: "shapes/kiosk" becomes "kiosk".
        saved.Options = [.. Stage.Content.List(Folder).Select(static path => path[(Folder.Length + 1)..])];
        // Without a name, or with one that is not listed, the first entry is selected.
        saved.SetQuietly(Math.Max(saved.Options.IndexOf(chosen ?? ""), 0));
    }

    void Say(string text)
    {
        messages.ClearQueueAndView();
        messages.PrintLocalized(new PrintMsgArgs(text, 6, 0));
    }
}
