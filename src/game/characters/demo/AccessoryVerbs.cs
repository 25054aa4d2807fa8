/*
 * Adds demo steps for a car's accessories: one puts what the player holds onto a named place, the
 * others compare the front plate's enabled characters and the strobe light with what the demo
 * expects. Finding, aiming and pressing are left to PlayerVerbs and DemoPerson.
 */
namespace Kestrum;

/// <summary>What demos can do to make a car somebody's own.</summary>
[DemoVerbs]
static class AccessoryVerbs
{
    public static IEnumerable<DemoVerb> All =>
    [
        new("put it onto THING", step => PutOnto(PlayerVerbs.Find(step))),
        DemoVerb.Expect("number plate TEXT", step => PlayerVerbs.Player.car!.Accessories.frontNumberPlateSocket?.numberPlate?.data is { } plate
            && string.Concat(plate.chosenCharacters.Where(sign => sign.enabled).Select(sign => sign.character)) == step.Text),
        DemoVerb.Expect("flashing lights", _ => PlayerVerbs.Player.car!.Accessories.strobeLight.isActive),
    ];

    static IEnumerator<Wait> PutOnto(SceneObject place)
    {
        yield return Wait.For(new DemoPerson().LookAt(place));
        // A Tool or Fitting goes on by Use, anything else by Install. Command waits for exactly
        // the one it is given.
        yield return Wait.For(PlayerVerbs.Command(PlayerVerbs.Player.state.entHeldMain is Tool or Fitting ? ECommand.Use : ECommand.Install));
        yield return Wait.Seconds(0.5f);
        if (PlayerVerbs.Player.state.HoldsSomething()) throw new DemoFailure($"it does not go there: {PlayerVerbs.Describe(PlayerVerbs.Player.state)}");
    }
}
