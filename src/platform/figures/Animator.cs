using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Moves the skeleton on or below its object as its <see cref="Motions"/> say. The game sets parameters and is told
/// what happens; it can also play a state by name.
/// </summary>
public sealed class Animator : Component, IChecked
{
    /// <summary>The parameter that tells how fast the body goes over the ground, in m/s; it sets itself.</summary>
    public const string Speed = "speed";

    // Half the way to a new speed in this time: steps must not stumble with the frame rate.
    const float SpeedCalmSeconds = 0.08f;

    [MainField] public Motions Motions = null!;

    /// <summary>How the parameters stand at first: someone dances from the start.</summary>
    public Dictionary<string, float> Parameters = [];

    readonly MotionParameters parameters = new();
    LayerPlayer[] layers = [];
    Skeleton? skeleton;
    Posture? pose;
    Vector3 lastPlace;
    float speed;
    bool hasPlace;

    /// <summary>Something that the movement in play notes at a moment of its own, such as "hit".</summary>
    public event Action<string>? Happened;

    public float this[string parameter] => parameter == Speed ? speed : parameters[parameter];

    public void Set(string parameter, float value) => parameters[parameter] = value;
    public void Set(string parameter, bool value) => parameters[parameter] = value ? 1 : 0;

    /// <summary>Starts what waits for it, once.</summary>
    public void Trigger(string parameter) => parameters.Trigger(parameter);

    /// <summary>Plays a state at once, from a share of its length on.</summary>
    public void Play(string state, int layer = 0, float from = 0) => ChangeTo(state, 0, layer, from);

    /// <summary>Changes over to a state, in a share of the time that the one in play takes; a still pose counts as a second.</summary>
    public void CrossFade(string state, float share, int layer = 0, float from = 0)
    {
        float length = layer < Layers.Length ? Layers[layer].Now.Length : 0;
        ChangeTo(state, share * (length > 0 ? length : 1), layer, from);
    }

    /// <summary>The name of the state in play.</summary>
    public string StateOf(int layer = 0) => Layers[layer].Now.State.Name;

    public bool HasTag(string tag, int layer = 0) => Layers[layer].Now.State.Tags.Contains(tag);

    public float WeightOf(int layer) => Layers[layer].Weight;

    /// <summary>How much a layer covers those before it, 0 to 1.</summary>
    public void SetWeight(int layer, float weight) => Layers[layer].Weight = Math.Clamp(weight, 0, 1);

    public void Check(Complaints complaints)
    {
        if (Object.GetInTree<Skeleton>(includeInactive: true) is not { } found)
        {
            complaints.Add("motions", "there is nothing to move here; the Animator belongs on a model with a skeleton, or above one");
            return;
        }
        foreach (MotionState state in Motions.Layers.SelectMany(layer => layer.States))
            foreach ((string movement, _) in StatePlayer.MovementsOf(state))
                if (found.Find(movement) == null)
                    complaints.Add("motions", $"'{state.Name}' needs the movement '{movement}', but '{found.Object.Name}' only knows: {string.Join(", ", found.Movements)}");
    }

    /// <summary>After the others of this frame have moved; drawn like this, it would stand with its arms spread.</summary>
    internal bool HasJustCome => !hasPlace;

    protected override void OnCreated()
    {
        foreach ((string name, float value) in Parameters) parameters[name] = value;
    }

    protected override void OnEnabled()
    {
        hasPlace = false;
        Stage.Drawing.Animators.Add(this);
    }

    protected override void OnDisabled() => Stage.Drawing.Animators.Remove(this);

    internal void Advance(float seconds)
    {
        if (Layers.Length == 0 || seconds <= 0) return;
        MeasureSpeed(seconds);
        foreach (LayerPlayer layer in layers) layer.Advance(seconds, speed, Happened);
        parameters.ForgetTriggers();
        Show();
    }

    // Made when first needed, since the game may ask for a state before the first frame.
    LayerPlayer[] Layers
    {
        get
        {
            if (skeleton != null) return layers;
            skeleton = Object.GetInTree<Skeleton>(includeInactive: true) ?? throw new InvalidOperationException($"'{Object.Path}' has no skeleton to move.");
            pose = new Posture(skeleton.Joints.Count);
            return layers = [.. Motions.Layers.Select(layer => new LayerPlayer(layer, skeleton, parameters))];
        }
    }

    void ChangeTo(string state, float seconds, int layer, float from)
    {
        if (layer >= Layers.Length || !Layers[layer].Play(state, seconds, from)) Stage.Log.Error($"{this} has no state '{state}' in its layer {layer}.");
    }

    void MeasureSpeed(float seconds)
    {
        Vector3 place = Transform.Position, way = place - lastPlace;
        float now = hasPlace ? Vector3.Dot(way with { Y = 0 }, Transform.Forward) / (seconds * skeleton!.Joints[0].WorldScale.Y) : 0;
        speed += (now - speed) * (1 - MathF.Pow(2, -seconds / SpeedCalmSeconds));
        (lastPlace, hasPlace) = (place, true);
    }

    void Show()
    {
        layers[0].Write();
        pose!.CopyFrom(layers[0].Posture);
        for (int i = 1; i < layers.Length; i++)
        {
            if (layers[i].Weight <= 0) continue;
            layers[i].Write();
            pose.Approach(layers[i].Posture, layers[i].Weight, layers[i].Shares);
        }
        skeleton!.Show(pose);
    }
}
