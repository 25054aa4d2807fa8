namespace Kestrum;

/// <summary>Where a new player says who he is, by a face and a name, and reads what the game writes down of him.</summary>
public sealed class FirstLaunchUI : Component
{
    public MyButton settingsBtn = null!;

    [Authored] SceneObject _page = null!;
    [Authored] OptionsPickUI<AvatarCell> _pickingUI = new();
    [Authored] InputField _inputField = null!;
    [Authored] MyButton _btnPlay = null!;

    /// <summary>Comes in once there is a face or a name.</summary>
    [Authored] SlideElement _playSlideElement = null!;

    [Handed] internal readonly GameWorld world = null!;
    Action? _playCallback;
    Control? _leftBy;
    bool _didInit;

    public void Show(Action playCallback)
    {
        _playCallback = playCallback;
        GarageWay.ShowThoseThatLeadSomewhere(_page);
        _page.Active = true;
        if (_didInit)
        {
            _pickingUI.currentSelected?.Highlight(true); // cells forget it while the page is away
            if (!IsWrittenByKeys && _leftBy is { IsRunning: true }) Stage.Interface.Focus.Take(_leftBy);
            else BeginAgain();
            return;
        }

        _didInit = true;
        _pickingUI.OnSelectedNew += OnPickedNewAvatar;
        _inputField.Changed.Add(OnNamed);
        _inputField.Submitted.Add(GoOn);
        _btnPlay.AddMainCallback(Play);
        _pickingUI.InitMain(world.avatarsDb.icons.Count);
        _pickingUI.SortChildren();
        foreach ((int number, AvatarCell cell) in _pickingUI.allOptions.Index())
        {
            cell.IntID = number;
            cell.Object.Name = $"face {number + 1}";
            cell.image.Sprite = world.avatarsDb.LoadSprite(number);
        }
        BeginAgain();
    }

    void BeginAgain() => Stage.Interface.Focus.Take(IsWrittenByKeys ? _inputField : _pickingUI.allOptions[_pickingUI.currentSelected?.IntID ?? 0].Object.Get<Control>());

    public void Hide()
    {
        _leftBy = Stage.Interface.Focus.Control;
        _page.Active = false;
    }

    protected override void OnCreated() => Hide();

    /// <summary>Then he can simply begin to type, whenever he likes.</summary>
    bool IsWrittenByKeys => Stage.Input.Device == InputDevice.Keyboard;

    void OnPickedNewAvatar()
    {
        world.Data.gpd.avatarIndex = _pickingUI.currentSelected!.IntID;
        TryShowPlay();
        if (IsWrittenByKeys) Stage.Interface.Focus.Take(_inputField);
    }

    void OnNamed(string name)
    {
        if (name == "") return;
        world.Data.gpd.playerName = name;
        // He sees whose face he gets, and may still take another one.
        if (_pickingUI.currentSelected == null) _pickingUI.Select(_pickingUI.allOptions[0]);
        TryShowPlay();
    }

    /// <summary>Whoever wrote with the keys on the screen still has to see the button, and who chose nothing gets a face.</summary>
    void GoOn(string name)
    {
        if (!_playSlideElement.Object.ActiveInTree) _pickingUI.Select(_pickingUI.allOptions[0]);
        else if (IsWrittenByKeys) Play();
        else Stage.Interface.Focus.Take(_btnPlay.Object.Get<Control>());
    }

    void TryShowPlay()
    {
        if (!_playSlideElement.Object.ActiveInTree) _playSlideElement.GoIn();
    }

    void Play()
    {
        world.Data.gpd.firstLaunchHappened = true;
        _playCallback?.Invoke();
    }
}
