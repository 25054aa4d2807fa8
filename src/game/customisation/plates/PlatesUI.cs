/*
 * Lets the player edit a plate's letters and color straight in that plate's own data, with the
 * plate in the scene as the preview. InitAndShow must come first: it wraps the plate's list of
 * characters in a PlateWriting that this screen shares with its letter control. Buttons change the
 * list through Do, the letter control reports through Changed, and both end in ShowText, which
 * redraws the plate and works out which signs and buttons fit. EveryFrame keeps the marks where
 * the camera sees the current letter. Leave ends it through one of two callbacks.
 */
namespace Kestrum;

/// <summary>The player writes his plate. The plate itself shows it; the screen adds the wheels, the color and the way out.</summary>
public sealed class PlatesUI : HandsOnScreen, IEveryFrame
{
    const float WheelGap = 34;

    [Authored] PlateLetters letters = null!;
    [Authored] LocalizedTextPrinter note = null!;
    [Authored] StatsUIUpdater owned = null!;

    /// <summary>Over and under the letter that is being turned.</summary>
    [Authored] Rect above = null!, below = null!, mark = null!;
    [Authored] Label signAbove = null!, signBelow = null!;
    [Authored] MyButton removeBtn = null!, addBtn = null!, colorBtn = null!, typeBtn = null!, pressBtn = null!, exitBtn = null!;
    [Authored] SceneObject colorRegion = null!;
    [Authored] HueColorPicker colorPicker = null!;
    [Authored] Image colorNow = null!;

    NumberPlateView plate = null!;
    PlateWriting writing = null!;
    Action? pressed, refunded;

    public void InitAndShow(PlayerController player, NumberPlateView plate, Action pressed, Action refunded)
    {
        (this.plate, this.pressed, this.refunded) = (plate, pressed, refunded);
        // The writing works on the plate's list itself, so each change is in the plate's data at
        // once. It is set before Open, because EveryFrame reads it as soon as there is a player.
        letters.writing = writing = new PlateWriting(plate.data!.chosenCharacters);
        Open(player);
        owned.Init(player.world);
        note.TranslatePrintWithReplace("plate_letters", $"{plate.data.chosenCharacters.Count}");
        colorRegion.Active = false;
        // A plate that was never painted has no color of its own yet, so the picker starts from
        // the one its letters are drawn in.
        colorPicker.SetColor(colorNow.Color = plate.data.hasBeenPainted ? plate.data.charColor.color : plate.letters);
        ShowText();
        Stage.Interface.Focus.Take(letters);
    }

    public void EveryFrame(float seconds)
    {
        if (player == null || Stage.Drawing.Camera is not { } camera) return;
        typeBtn.Object.Active = Stage.Input.Device != InputDevice.Keyboard;
        (Vector2 place, float half) = Find(camera, writing.CurrentIndex);
        mark.Position = place;
        mark.Size = new Vector2(half * 1.9f, half * 2.8f);
        letters.Settle(Stage.Clock.RealFrameSeconds);
        // One WheelGap at most, so that neither sign rolls over the mark. With half at 20 the mark
        // reaches 28 from the middle, and the upper sign stays between 28 and 96 above it; rolled
        // moves both signs the same way.
        float rolled = Math.Clamp(letters.Rolled, -WheelGap, WheelGap);
        above.Position = place + new Vector2(0, half * 1.4f + WheelGap + rolled);
        below.Position = place - new Vector2(0, half * 1.4f + WheelGap - rolled);
    }

    protected override void OnCreated()
    {
        mark.KeepsPlace = above.KeepsPlace = below.KeepsPlace = true;
        letters.Changed += ShowText;
        letters.Refused += () => note.TranslatePrintNow("msg_no_such_letters");
        letters.SectionAt = NearestSection;
        // Looked up at the click: there is no writing yet when this runs, and InitAndShow makes a
        // new one each time.
        removeBtn.AddMainCallback(() => Do(writing.RemoveSection));
        addBtn.AddMainCallback(() => Do(writing.AddSection));
        typeBtn.AddMainCallback(letters.Lend);
        colorBtn.AddMainCallback(ToggleColors);
        colorPicker.ColorUpdated += OnColorUpdated;
        colorPicker.hue.Confirmed = colorPicker.sv.Confirmed = ToggleColors;
        pressBtn.AddMainCallback(() => Leave(pressed));
        exitBtn.AddMainCallback(() => Leave(refunded));
        above.Object.Get<MyButton>()!.AddMainCallback(() => letters.Turn(-1));
        below.Object.Get<MyButton>()!.AddMainCallback(() => letters.Turn(1));
    }

    /// <summary>
    /// Both callbacks are forgotten before the screen closes, and the chosen one lives on in the
    /// parameter. A second click therefore finds null, and a plate cannot be both pressed and
    /// refunded.
    /// </summary>
    void Leave(Action? way)
    {
        (pressed, refunded) = (null, null);
        Close();
        way?.Invoke();
    }

    void Do(Action change)
    {
        change();
        ShowText();
        Stage.Interface.Focus.Take(letters);
    }

    /// <summary>The plate keeps the arrows to itself: from here they lead to the colors and to all other buttons.</summary>
    void ToggleColors()
    {
        colorRegion.Active = !colorRegion.Active;
        Stage.Interface.Focus.Take(colorRegion.Active ? colorBtn.Object.Get<Button>() : letters);
    }

    /// <summary>
    /// The sign above is the one before on the wheel, as its button turns by -1. At A that gives 9
    /// above and B below; at 0 it wraps round to the blank.
    /// </summary>
    void ShowText()
    {
        plate.ShowText();
        (signAbove.Text, signBelow.Text) = (Shown(writing.SignAt(-1)), Shown(writing.SignAt(1)));
        removeBtn.SetInteractable(writing.CanRemove);
        addBtn.SetInteractable(writing.CanAdd);
    }

    void OnColorUpdated(Color color)
    {
        (plate.data!.hasBeenPainted, plate.data.charColor, colorNow.Color) = (true, new ColorSaveData(color, default), color);
        plate.PaintChars(color);
    }

    /// <summary>The middle of a letter and half its height, in pixels of this canvas from the lower left corner.</summary>
    (Vector2 Place, float Half) Find(Camera camera, int section)
    {
        float scale = letters.Rect.Canvas!.Scale;
        Vector3 place = plate.PlaceOf(section), middle = camera.ToScreen(place), top = camera.ToScreen(place + plate.Transform.Up * (plate.height / 2));
        return (new Vector2(middle.X, middle.Y) / scale, MathF.Abs(top.Y - middle.Y) / scale);
    }

    int NearestSection(Vector2 screen)
    {
        (int nearest, float least) = (writing.CurrentIndex, float.MaxValue);
        for (int i = 0; i < plate.data!.chosenCharacters.Count; i++)
        {
            if (!plate.data.chosenCharacters[i].enabled) continue;
            // Compared in raw screen pixels, unlike Find, and only sideways, so a touch above or
            // below a letter still counts. Sections left out are skipped, since GoTo would refuse
            // them; of two equally near the first wins.
            float away = MathF.Abs(Stage.Drawing.Camera!.ToScreen(plate.PlaceOf(i)).X - screen.X);
            if (away < least) (nearest, least) = (i, away);
        }
        return nearest;
    }

    static string Shown(char sign) => sign == ' ' ? "\u2423" : sign.ToString();
}
