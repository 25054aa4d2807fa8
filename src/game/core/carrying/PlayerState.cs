namespace Kestrum;

/// <summary>What only the player has besides: what he aims at, and what the two buttons would do.</summary>
public sealed class PlayerState : HeroState
{
    public SceneObject? LastRayCastedObject;
    public Hit LastObjectRaycastHit;
    public (Vector3 From, Vector3 Way) lastRay;
    public ECommand mainCommand, otherCommand, currentQueueCommand;

    /// <summary>One of the buttons does more than to put down what he holds.</summary>
    public bool IsOffered => mainCommand != ECommand.None || otherCommand is not (ECommand.None or ECommand.Drop);

    /// <summary>What a thing itself offers for the two buttons.</summary>
    public Offer? mainOffer, otherOffer;

    /// <summary>What comes before that which the two buttons would do; null when they do it.</summary>
    public Need? mainNeed, otherNeed;

    /// <summary>He has pressed the main button all the same; whoever shows him what comes first clears it.</summary>
    public bool wasRefused;

    /// <summary>He could do something with what he looks at, a few steps from here.</summary>
    public bool isTooFar;

    /// <summary>Closer, or round the car to where his hands get at it.</summary>
    public Need? wayThere;

    /// <summary>Then the main button takes him there, and does this.</summary>
    public ECommand commandThere;

    /// <summary>What the first button does, here or after these steps.</summary>
    public ECommand FirstCommand => mainCommand != ECommand.None ? mainCommand : commandThere;
    public Offer? offerThere;

    public Entity? entHeld => entHeldMain;

    public bool HoldsSomething() => entHeldMain.IsAlive();

    public bool IsHolding<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? item) where T : class => (item = entHeldMain as T) != null;

    public void Reset() => (LastRayCastedObject, DistanceToCastedObject, LastObjectRaycastHit) = (null, 0, default);
}
