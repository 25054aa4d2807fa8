namespace Kestrum;

/// <summary>A number plate in the world.</summary>
[Needs<PlaceableProp>]
public sealed class NumberPlateView : Fitting
{
    [Handed] readonly IWithSaves world = null!;

    /// <summary>How much of a car must be there before it gets one.</summary>
    const float ProgressForPlate = 0.75f;

    // Letters that were cut out may stand higher than capitals, but they stay within the rim.
    const float Highest = 1.3f;

    readonly List<MeshPainter> painters = [];
    SceneObject? text;
    TextShape? cut;
    float cutSize;

    /// <summary>What stands on a new one.</summary>
    public string design = "LK 0417";

    /// <summary>The models of its letters, without the letter.</summary>
    public string alphabet = "models/extras/letter ";

    /// <summary>Of a capital, and from one character to the next, in meters.</summary>
    public float height = 0.07f, pitch = 0.054f;

    /// <summary>Of the text, to the right and up from the middle of the sheet.</summary>
    public Vector2 middle;

    /// <summary>The sheet's front, from its place.</summary>
    public float front = 0.0026f;
    public Color letters = new(0.015f, 0.016f, 0.02f);

    [NotAuthored] public AccessorySocket? socket;

    /// <summary>The saved one: what happens to the plate is written into it.</summary>
    [NotAuthored] public CarNumberPlateData? data { get; private set; }

    public void Init(CarNumberPlateData data)
    {
        this.data = data;
        List<CharData> characters = data.chosenCharacters;
        for (int i = characters.Count; i < design.Length; i++) characters.Add(new CharData(true, design[i]));
        characters.RemoveRange(design.Length, characters.Count - design.Length);
        ShowText();
    }

    /// <summary>After somebody has written on it or chosen another color.</summary>
    public void ShowText()
    {
        ShowText(data!.chosenCharacters);
        PaintChars(data.hasBeenPainted ? data.charColor.color : letters);
    }

    /// <summary>Where the character at this place stands, or would stand.</summary>
    public Vector3 PlaceOf(int section) => text!.Transform.PointToWorld(new Vector3(Aside(section), height / 2, 0));

    public override bool IsNew => data is { isNew: true };

    public override void ComeOff(CarView? car)
    {
        UnInstall();
        car?.Accessories.ShowNumberPlateSockets();
    }

    public override bool FitsOn(Entity? seen) => seen is AccessorySocket;

    public override Need? NeededFor(CarView car, PlayerState player) =>
        car.Assembler!.Container.progress.Value < ProgressForPlate ? Need.MoreOfCar
        : car.State.engineRunning ? new Need("msg_cant_assemble_car_running")
        : player.entLookAt is AccessorySocket { numberPlate: not null } ? new Need("msg_socket_occupied") : null;

    public override bool Fit(CarView car, PlayerState player)
    {
        if (player.entLookAt is not AccessorySocket place) return false;
        data!.positionData.Reset();
        prop.LetGo();
        Install(place, place.positionType == ENumberPlatePosition.Rear);
        car.carData!.SavePlateData(data);
        PutTwinOn(car);
        return true;
    }

    /// <summary>The press makes one for each end. Where another one hangs, or its like lies about since it came off, he sees to it himself.</summary>
    void PutTwinOn(CarView car)
    {
        if (car.Accessories.GetNumberPlateSocket(!data!.isRear) is not { numberPlate: null } place || Loose.Exists(IsTwin)) return;
        var like = new CarNumberPlateData { type = data.type, chosenCharacters = [.. data.chosenCharacters], charColor = data.charColor, hasBeenPainted = data.hasBeenPainted };
        if (Plates.SpawnNumberPlate(like.type, place.Transform.Position, place.Transform.Rotation) is not { } twin) return;
        twin.Init(like);
        twin.Install(place, !data.isRear);
        car.carData!.SavePlateData(like);
    }

    bool IsTwin(CarNumberPlateData other) => other.type == data!.type && other.chosenCharacters.SequenceEqual(data.chosenCharacters);

    public void PaintChars(Color color)
    {
        foreach (MeshPainter painter in painters) painter.ApplyColor(color);
    }

    public void Install(AccessorySocket socket, bool isRear)
    {
        prop.SetKinematicTrigger();
        Transform.SetParentAndCopy(socket.Transform);
        if (data != null)
        {
            (data.isInstalled, data.isRear, data.isNew) = (true, isRear, false);
            Loose.Remove(data);
        }
        this.socket = socket;
        socket.SetCurrentPlate(this);
    }

    public void UnInstall()
    {
        if (data != null)
        {
            (data.isInstalled, data.stashed) = (false, false);
            MiscUtils.SafeAdd(Loose, data);
        }
        socket?.SetCurrentPlate(null);
        socket = null;
    }

    List<CarNumberPlateData> Loose => world.Data.gpd.looseNumberPlates;

    /// <summary>Characters that were left out leave no gap.</summary>
    float Aside(int section)
    {
        (int count, int before) = (0, 0);
        for (int i = 0; i < data!.chosenCharacters.Count; i++)
        {
            if (!data.chosenCharacters[i].enabled) continue;
            count++;
            if (i < section) before++;
        }
        // Behind the last one there is room for another.
        if (cut != null) return before < count ? -cut.PlaceOf(before) * cutSize : (cut.Size.X * cutSize + pitch) / (cut.RunsLeft ? 2 : -2);
        // Whoever stands before it reads from his left to his right.
        return ((count - 1) / 2f - before) * pitch;
    }

    void ShowText(List<CharData> characters)
    {
        text?.Destroy();
        painters.Clear();
        cut = null;
        text = Object.AddChild("text");
        text.Transform.LocalPosition = new Vector3(-middle.X, middle.Y - height / 2, front);
        string written = string.Concat(characters.Where(static one => one.enabled).Select(static one => one.character));
        if (!RaisedLetters.IsCast(written))
        {
            (MeshPainter painter, cut, cutSize) = RaisedLetters.Cut(text, alphabet, written, height, new Vector2(characters.Count * pitch, height * Highest));
            painters.Add(painter);
        }
        else
            for (int i = 0; i < characters.Count; i++)
            {
                char sign = char.ToUpperInvariant(characters[i].character);
                if (characters[i].enabled && RaisedLetters.IsCast(sign)) painters.Add(RaisedLetters.Add(text, alphabet, sign, -Aside(i), height, pitch));
            }
        if (painters.Count > 0) painters.Add(RaisedLetters.AddPicture(text));
    }
}
