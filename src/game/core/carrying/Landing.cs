namespace Kestrum;

/// <summary>What somebody drops is heard when it lands: a tool clatters, a gearbox thumps.</summary>
public sealed class Landing : Component, IContactBegin
{
    const float Heavy = 12; // kilograms

    [Handed] readonly IWithSounds world = null!;
    bool isFalling;

    public static void Await(SceneObject thing) => thing.GetOrAdd<Landing>().isFalling = true;

    public void ContactBegin(Contact contact)
    {
        if (!isFalling || contact.Other is Walker) return;
        isFalling = false;
        world.asmSounds?.PlayLanded(Object.Get<Body>()?.Mass >= Heavy, Transform.Position);
    }
}
