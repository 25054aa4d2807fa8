namespace Kestrum;

/// <summary>Tins and a free choice. What is chosen is in the gun at once, and the screen says whether the customer would take it.</summary>
public sealed class PaintCanUI : Component
{
    /// <summary>Paint that is thinner than this dries without a shine, and no customer takes it for his color.</summary>
    const float Matte = 0.6f, Thinnest = 0.2f, Same = 0.02f;

    readonly List<MyButton> buttons = [], nozzles = [];

    [Authored] HueColorPicker colorPicker = null!;
    [Authored] Image currentColorImage = null!, targetColorImage = null!;
    [Authored] MyButton btnCloseWindow = null!, putAwayBtn = null!, orderedBtn = null!;
    [Authored] Slider thickness = null!;

    /// <summary>Only while somebody has ordered a color.</summary>
    [Authored] SceneObject ordered = null!, closeEnough = null!;
    [Authored] Label orderedName = null!, chosenName = null!;

    /// <summary>Each becomes a button on the shelf.</summary>
    [Authored] List<Tin> tins = [];
    [Authored] Template tin = null!;
    [Authored] SceneObject shelf = null!;

    /// <summary>What can be put on the gun.</summary>
    [Authored] Template nozzle = null!;
    [Authored] SceneObject rack = null!;

    PlayerController? player;
    PaintGun? gun;

    public void Show(PlayerController player, PaintGun gun)
    {
        (this.player, this.gun) = (player, gun);
        Object.Active = true;
        player.attention.Take(this, Holds.Everything);
        Color? wanted = Wanted;
        ordered.Active = wanted != null;
        if (wanted is { } color)
        {
            targetColorImage.Color = color;
            orderedName.Text = NameOf(color);
        }
        colorPicker.SetColor(gun.Color);
        thickness.Put(gun.Thickness);
        ShowChosen(gun.Color);
        if (nozzles.Count == 0) HangUp(gun.nozzles);
        ShowFitted();
        // One press has what the customer ordered, and the next one takes it.
        if (wanted is { } order && !gun.brush.IsRight(order)) Stage.Interface.Focus.Take(orderedBtn.Object.Get<Control>());
    }

    public void CloseUI() => Object.Active = false;

    protected override void OnCreated()
    {
        foreach (Tin one in tins)
        {
            MyButton button = tin.Spawn<MyButton>(shelf)!;
            button.Object.GetInTree<Image>(includeInactive: true)!.Color = one.color;
            button.AddMainCallback(() => TakeFrom(one.color));
            buttons.Add(button);
        }
        orderedBtn.AddMainCallback(() => TakeFrom(Wanted!.Value));
        btnCloseWindow.AddMainCallback(CloseUI);
        putAwayBtn.AddMainCallback(PutAway);
        thickness.Min = Thinnest;
        thickness.Changed.Add(value =>
        {
            gun!.Thickness = value;
            ShowChosen(gun.Color);
        });
        colorPicker.ColorUpdated += Take;
    }

    protected override void OnDisabled()
    {
        if (player.IsAlive())
        {
            player.attention.GiveBack(this);
            player.state.forceDefineCommands = true;
        }
        player = null;
    }

    void HangUp(List<Nozzle> all)
    {
        foreach (Nozzle one in all)
        {
            MyButton button = nozzle.Spawn<MyButton>(rack)!;
            // The sign lies on top.
            button.Object.Children[^1].Get<Image>()!.Sprite = one.icon;
            button.AddMainCallback(() =>
            {
                gun!.Fit(one);
                ShowFitted();
            });
            nozzles.Add(button);
        }
    }

    void ShowFitted()
    {
        for (int i = 0; i < nozzles.Count; i++) nozzles[i].SetChosen(gun!.nozzles[i] == gun.Fitted);
    }

    Color? Wanted => player?.assembler?.Surfaces.SurfaceJob is { Work: SurfaceWork.Paint } job ? job.Wanted : null;

    /// <summary>Whoever clicks once more on what he has wants to get on.</summary>
    void TakeFrom(Color tin)
    {
        if (Brush.ColorDistance(tin, gun!.Color with { A = 1 }) < Same)
        {
            CloseUI();
            return;
        }
        colorPicker.SetColor(tin);
        Take(tin);
    }

    void Take(Color color)
    {
        gun!.SetSprayColor(color);
        ShowChosen(gun.Color);
    }

    /// <summary>With the gun in hand, the key that puts things down leads here.</summary>
    void PutAway()
    {
        PlayerController owner = player!;
        CloseUI();
        owner.Hands.CommandDrop();
    }

    void ShowChosen(Color color)
    {
        currentColorImage.Color = color;
        Color opaque = color with { A = 1 };
        bool isRight = Wanted is { } wanted && gun!.brush.IsRight(wanted);
        closeEnough.Active = isRight;
        chosenName.Text = isRight ? RLM.Translate("paint_close_enough") : color.A < Matte ? RLM.Translate("order_color_matte") : NameOf(opaque);
        for (int i = 0; i < tins.Count; i++) buttons[i].SetChosen(Brush.ColorDistance(tins[i].color, opaque) < Same);
    }

    /// <summary>What stands on the nearest tin.</summary>
    string NameOf(Color color) => RLM.Translate(tins.MinBy(one => Brush.ColorDistance(one.color, color))!.name);

    [Authored]
    public sealed class Tin : IChecked
    {
        /// <summary>The key of its name.</summary>
        public string name = "";
        public Color color;

        public void Check(Complaints complaints) => RLM.CheckText(complaints, nameof(name), name);
    }
}
