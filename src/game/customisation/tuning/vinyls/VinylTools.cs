/*
 * Binds the controls beside the car to the vinyl that DecalsManager has as Edited. Show must come
 * first: it sets the manager, the VinylInHand and the panes on which all else relies. From then on
 * the callbacks, bound once in OnCreated, write each change into the vinyl, and ShowValues, or
 * ShowPrice for the part that moves and costs, brings the controls back in line with it.
 * Confirming and removing are only told through events, for the owner to carry out.
 */
namespace Kestrum;

/// <summary>What can be done to the vinyl in the player's hand besides moving it: its color, its light and motion, its letters.</summary>
public sealed class VinylTools : Component
{
    [Authored] MyButton spin90Btn = null!, flipDecalBtn = null!, layerUpBtn = null!, layerDownBtn = null!, duplicateDecalBtn = null!, btnRevert = null!, closeBtn = null!, confirmBtn = null!;
    [Authored] LocalizedTextPrinter confirmText = null!;

    /// <summary>Pages beside it; only one is open.</summary>
    [Authored] Toggle colorTab = null!, effectsTab = null!, lettersTab = null!;

    [Authored] HueColorPicker picker = null!, glowPicker = null!;

    /// <summary>Takes a color along from the car or another vinyl, and lays it down here.</summary>
    [Authored] MyButton readBtn = null!, writeBtn = null!;
    [Authored] Slider opacity = null!, glowSize = null!, glowStrength = null!;
    [Authored] Toggle glow = null!;
    [Authored] List<AnimationToggle> animations = [];

    /// <summary>The side of the car on which it is, or its window.</summary>
    [Authored] Stepper position = null!, glassPosition = null!;

    /// <summary>Where sound bars stand on their window.</summary>
    [Authored] Slider across = null!, upwards = null!;
    [Authored] List<Rect> soundPlace = [];

    [Authored] InputField userTextInput = null!;
    [Authored] Slider fontSize = null!;
    [Authored] Stepper typeface = null!;
    [Authored] List<string> typefaces = [];

    DecalsManager vinyls = null!;
    DecalsUI? screen;
    List<DecalGlass> panes = [];

    public event Action? Confirmed, Removed, SideChanged;

    [NotAuthored] public VinylInHand InHand { get; private set; } = null!;

    /// <summary>
    /// There must be an edited vinyl. VinylInHand is made before any control is filled, as it
    /// records the state to which Revert returns.
    /// </summary>
    public void Show(DecalsManager vinyls, bool isNew)
    {
        (this.vinyls, InHand) = (vinyls, new VinylInHand(world, vinyls, isNew));
        Vinyl vinyl = vinyls.Edited!;
        Object.Active = true;
        bool isText = vinyl.Text != null, isOnBody = vinyl.Glass == null;
        (colorTab.IsOn, effectsTab.IsOn, lettersTab.IsOn) = (false, false, isText);
        (lettersTab.Object.Active, effectsTab.Object.Active) = (isText, isOnBody);
        foreach (Rect line in soundPlace) line.Object.Active = vinyl.IsSound;
        (position.Object.Active, glassPosition.Object.Active) = (isOnBody, !isOnBody);
        // Sorted by their angle round the car, so that the stepper walks round it: centers at X
        // -1, Z 1 and X 1 come at -90, 0 and 90 degrees. The list is kept, since Side and GoToSide
        // use the same numbers as the options.
        panes = [.. vinyls.GlassSurfaces.OrderBy(static pane => MathF.Atan2(pane.Center.X, pane.Center.Z))];
        // GoToSide casts the number of an option to DecalPoint, so these must stay in the order of
        // the enum. On a car with an open bed, TopRear bears the name of that bed.
        position.Options = [.. Enum.GetNames<DecalPoint>().Select(side => side == nameof(DecalPoint.TopRear) && vinyls.car.trunk is { isOpenBed: true } bed ? RLM.TranslateName(bed.nameId) : RLM.Translate($"cam_pos_{side}"))];
        glassPosition.Options = [.. panes.Select(static pane => RLM.TranslateName(pane.NameText))];
        ShowValues();
        TakeKeys();
    }

    /// <summary>Who has new letters in his hand wants to write.</summary>
    public void TakeKeys()
    {
        if (InHand.IsNew && vinyls.Edited?.Text != null) Stage.Interface.Focus.Take(userTextInput);
        else Stage.Interface.Focus.Take(confirmBtn.Object.Get<Button>());
    }

    public void ShowPrice()
    {
        // Called after each change that can touch the side, the letter size or the price. The
        // price is that of VinylInHand, the same that TryKeep takes.
        if (vinyls.Edited is not { } vinyl) return;
        (vinyl.Glass == null ? position : glassPosition).SetQuietly(Side);
        if (vinyl.Text != null) fontSize.Put(vinyl.LetterSize);
        if (vinyl.IsSound) ShowSoundPlace();
        if (InHand.Price is > 0 and var price) confirmText.TranslatePrintWithReplace("vinyls_done_for", price.ToString("N0", RLM.Culture));
        else confirmText.TranslatePrintNow("vinyls_done");
    }

    /// <summary>As it was when he took it up.</summary>
    public void Revert()
    {
        InHand.Revert();
        ShowValues();
    }

    DecalsUI Screen => screen ??= Object.GetUpwards<DecalsUI>(includeInactive: true)!;

    protected override void OnCreated()
    {
        // The lambdas read the field vinyls when they run, not here, so binding once is enough
        // even though Show sets it later and may do so again.
        position.Changed.Add(side => GoToSide(side, position.Options.Count));
        glassPosition.Changed.Add(pane => GoToSide(pane, panes.Count));
        spin90Btn.AddMainCallback(() => vinyls.Turn(90, 1));
        flipDecalBtn.AddMainCallback(() => vinyls.FlipCurrentDecal(Stage.Drawing.Camera!.Transform.Forward));
        layerUpBtn.AddMainCallback(() => vinyls.LayerUp());
        layerDownBtn.AddMainCallback(() => vinyls.LayerDown());
        duplicateDecalBtn.AddMainCallback(Duplicate);
        btnRevert.AddMainCallback(Revert);
        closeBtn.AddMainCallback(() => Removed?.Invoke());
        confirmBtn.AddMainCallback(() => Confirmed?.Invoke());

        // The picker must not touch how clear the vinyl is: that belongs to the opacity slider, so
        // the old alpha is kept.
        picker.ColorUpdated += color => vinyls.Change(save => save.color = color with { A = save.color.a });
        readBtn.AddMainCallback(SampleColor);
        writeBtn.AddMainCallback(WriteColor);
        opacity.Changed.Add(value => vinyls.Change(save => save.color.a = value));
        glowPicker.ColorUpdated += color => vinyls.Change(save => save.glowColor = color);
        glowSize.Changed.Add(value => vinyls.Change(save => save.glowSize01 = value));
        glowStrength.Changed.Add(value => vinyls.Change(save => save.glowStrength01 = value));
        glow.Changed.Add(ToggleGlow);
        foreach (AnimationToggle one in animations) one.Changed += Animate;
        // Either slider places the bars by both values, so PlaceSound reads them itself.
        across.Changed.Add(_ => PlaceSound());
        upwards.Changed.Add(_ => PlaceSound());
        userTextInput.Changed.Add(Write);
        fontSize.Changed.Add(Resize);
        typeface.Changed.Add(ChooseTypeface);
    }

    void ShowValues()
    {
        if (vinyls.Edited is not { } vinyl) return;
        DecalSave save = vinyl.Save;
        picker.SetColor(save.color);
        opacity.Put(save.color.a);
        writeBtn.SetInteractable(Screen.Sample != null);
        glow.SetQuietly(save.hasGlow);
        glowPicker.SetColor(save.glowColor);
        glowSize.Put(save.glowSize01);
        glowStrength.Put(save.glowStrength01);
        foreach (AnimationToggle one in animations) one.Show(save.animationsApplied.Exists(other => other.type == one.type && other.active));
        if (vinyl.Text is { } text)
        {
            // The first letter takes the place of what is only there to be seen.
            userTextInput.SetQuietly(InHand.IsNew && save.imageId == RLM.Translate("vinyls_first_words") ? "" : save.imageId ?? "");
            typeface.Options = [.. typefaces.Select(static font => RLM.Translate($"typeface_{Path.GetFileName(font)}"))];
            // A typeface that is not in the list gives -1, which becomes 0, so the stepper shows
            // the first.
            typeface.SetQuietly(Math.Max(typefaces.IndexOf(text.fontId ?? ""), 0));
        }
        ShowPrice();
    }

    /// <summary>Its number among those of the stepper.</summary>
    int Side => vinyls.Edited is { Glass: { } glass } ? panes.FindIndex(pane => pane.Save == glass) : vinyls.Edited!.Save.decalPointIndex;

    /// <summary>A side without paint is passed over, and a full window, in the way in which he goes round.</summary>
    void GoToSide(int wanted, int sides)
    {
        // One step forward is told by the remainder: of 6 sides, from 5 to 0 gives 1. Anything
        // else goes backward, by adding sides - 1: from 0 to 5, then 4, then 3.
        int was = Side, step = (wanted - was + sides) % sides == 1 ? 1 : sides - 1;
        // Ends at the first side that takes the vinyl, or when it is round at the old one, and
        // then the vinyl stays where it was.
        for (int side = wanted; side != was; side = (side + step) % sides)
            if (vinyls.Edited!.Glass == null ? vinyls.MoveTo((DecalPoint)side) : vinyls.MoveTo(panes[side]))
            {
                SideChanged?.Invoke();
                break;
            }
        // The stepper already shows the side that was asked for; this sets it to the one where the
        // vinyl really is.
        ShowPrice();
    }

    void PlaceSound()
    {
        // The sliders give shares of the pane, not lengths. Afterwards they are set again from the
        // place where the bars have come to stand.
        vinyls.MoveOnGlass(panes[Side], new Vector2(across.Value, upwards.Value));
        ShowSoundPlace();
    }

    void ShowSoundPlace()
    {
        Vector2 share = panes[Side].ShareOf(vinyls.Edited!.Place);
        across.Put(share.X);
        upwards.Put(share.Y);
    }

    void SampleColor()
    {
        // Kept by the screen and not here, so that ShowValues finds it again for the next vinyl.
        Screen.Sample = new CarPartColor { color = vinyls.Edited!.Save.color };
        writeBtn.SetInteractable(true);
    }

    /// <summary>How clear it is stays its own.</summary>
    void WriteColor()
    {
        if (Screen.Sample is not { } sample) return;
        vinyls.Change(save => save.color = (Color)sample.color with { A = save.color.a });
        ShowValues();
    }

    void ToggleGlow(bool isOn)
    {
        vinyls.Change(save =>
        {
            save.hasGlow = isOn;
            // A size of 0 counts as a glow that was never set, and gets values that can be seen.
            // With any other size, switching off and on keeps what the player chose. ShowValues
            // then brings the sliders along.
            if (save.glowSize01 == 0) (save.glowSize01, save.glowStrength01, save.glowColor) = (0.5f, 0.7f, new Color(0.24f, 0.85f, 0.94f));
        });
        ShowValues();
    }

    /// <summary>What beats cannot stretch as well.</summary>
    void Animate(DecalAnimationType type, bool isOn)
    {
        vinyls.Change(save =>
        {
            // The same type always goes first, so that it is never there twice. Switching
            // Heartbeat on takes Flex away as well; switching it off leaves all other types alone.
            save.animationsApplied.RemoveAll(one => one.type == type || isOn && Sizes(one.type) && Sizes(type));
            if (isOn) save.animationsApplied.Add(new DecalAnimationSave { type = type, active = true });
        });
        ShowValues();

        static bool Sizes(DecalAnimationType type) => type is DecalAnimationType.Heartbeat or DecalAnimationType.Flex;
    }

    void Write(string text)
    {
        // The price follows each letter: one that stuck there as "cat" costs something as "cats"
        // and nothing as "cat" again. ShowValues would not do here, as it writes into the field in
        // which the player is typing.
        vinyls.Change(save => save.imageId = text);
        ShowPrice();
    }

    /// <summary>The same as pulling a corner.</summary>
    void Resize(float size)
    {
        // Turn wants a factor, not a size: from 50 to 60 is 1.2. The slider is then set to the
        // size that the letters really have.
        vinyls.Turn(0, size / vinyls.Edited!.LetterSize);
        fontSize.Put(vinyls.Edited.LetterSize);
    }

    void ChooseTypeface(int number)
    {
        // The typeface is part of the vinyl's Text and not of the save that Change hands over, so
        // that argument goes unused.
        vinyls.Change(_ => vinyls.Edited!.Text!.fontId = typefaces[number]);
        ShowPrice();
    }

    void Duplicate()
    {
        // After a copy, Edited is the new one. Showing it as new gives it a VinylInHand of its
        // own, whose Drop deletes it instead of reverting. Letters still to be paid for are not
        // copied, and then nothing changes here.
        if (InHand.TryCopy()) Show(vinyls, isNew: true);
    }

    [Handed] readonly GameWorld world = null!;
}
