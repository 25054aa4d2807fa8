namespace Kestrum;

/// <summary>Numbers over the parts that come next, in the order in which they go on the car.</summary>
[Needs<CanvasGroup>]
public sealed class AssemblingSequenceUI : Component, ILateFrame
{
    /// <summary>Of two dozen numbers in the room nobody reads one.</summary>
    const int AtOnce = 4;

    public Pool pool = null!;
    public float fadeTime = 0.25f;

    [Handed] readonly IWithWorkshop world = null!;
    readonly Dictionary<string, PartsSequenceCell> _cells = new(32);
    readonly List<ClearOfMarkers> panels = [];
    readonly List<MarkerUI> markers = [];
    readonly List<Vector2> taken = new(32);

    /// <summary>The places that have a number. Whoever looks at a part twice reads the same one as long as he is led by them, wherever he has walked meanwhile.</summary>
    readonly List<string> order = new(AtOnce);
    CarAssemblingContainer? _container;
    MainCarPart? numbered;
    EchoingPlace? room;
    PlayerState? _playerState;

    public override int FrameOrder => 1000;

    CanvasGroup Group => Object.Get<CanvasGroup>()!;

    public void Init(CarAssemblingContainer container, PlayerState state)
    {
        (_container, _playerState) = (container, state);
        panels.Clear();
        markers.Clear();
        Stage.Scenes.FindAll(panels, includeInactive: true);
        Stage.Scenes.FindAll(markers, includeInactive: true);
        room = Stage.Scenes.FindFirst<EchoingPlace>();
        foreach (string place in container.partsConfig.sequence)
            if (!_cells.ContainsKey(place) && container.allCarParts.GetValueOrDefault(place)?.current is { } part)
            {
                var cell = (PartsSequenceCell)pool.GetOne();
                cell.target = part;
                _cells.Add(place, cell);
            }
        RecountSequence();
    }

    public void RecountSequence()
    {
        if (_container == null) return;
        numbered = _container.nextPartToAssemble;
        string? next = numbered != null && IsToCome(numbered.PlaceID) ? numbered.PlaceID : null;
        if (next != null && !order.Remove(next)) order.Clear();
        order.RemoveAll(place => !IsToCome(place));
        if (next != null) order.Insert(0, next);
        foreach (string place in _container.view?.Assembler?.Sequence.FromHere() ?? _container.partsConfig.sequence)
            if (order.Count < AtOnce && IsToCome(place) && !order.Contains(place))
                order.Add(place);
        foreach ((string place, PartsSequenceCell cell) in _cells)
        {
            int number = order.IndexOf(place);
            cell.active = number >= 0;
            if (cell.active) cell.SetNum(number);
        }
    }

    bool IsToCome(string place) => _cells.ContainsKey(place) && _container!.partsData.states.GetValueOrDefault(place) is not { installed: true };

    public void Show(bool animated)
    {
        (Object.Active, Enabled) = (true, true);
        Fade(1, animated);
    }

    public void Hide(bool animated)
    {
        Fade(0, animated);
        if (!animated) Enabled = false;
    }

    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        if (numbered != _container?.nextPartToAssemble) RecountSequence();
        taken.Clear();
        // From the yard they would shine through the walls, and whoever carries something sees them on his gloves.
        bool isInside = room is not { IsHeard: false } && world.assemblingScene?.help is not { KnowsHisWay: true } && _playerState?.entHeldMain is null or Wrench;
        foreach (PartsSequenceCell cell in _cells.Values)
            if (isInside) cell.Place(camera, _playerState?.entHeldMain, cell.target == _container?.nextPartToAssemble, panels, markers, taken);
            else if (cell.Object.Active) cell.Object.Active = false;
    }

    void Fade(float to, bool animated)
    {
        if (animated) Group.FadeTo(to, fadeTime);
        else Group.Alpha = to;
    }
}
