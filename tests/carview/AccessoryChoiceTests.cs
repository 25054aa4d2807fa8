/*
 * Checks that the enums of plates, strobes and toys, the icons of the interface and the content
 * folders agree, so that nothing can be chosen without a thing and a picture.
 */
using System.Numerics;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class AccessoryChoiceTests
{
    [Fact]
    public void WhatCanBeChosenHasItsThingAndItsPicture()
    {
        using var test = new TestStage(GameContent.Shared);
        UIDB ui = GameContent.Shared.Asset<UIDB>("config/interface");

        AssertWhole("plates", ui.numberPlateIcons.Keys);
        AssertWhole("strobes", ui.strobeLightIcons.Keys);
        AssertWhole("toys", ui.toyIcons.Keys);
        Assert.All(ui.toyIcons.Keys, static type => Assert.True(Toys.SpawnToyTemplate(type, default, Quaternion.Identity)!.Painter != null, $"{type} takes no color"));
    }

    static void AssertWhole<T>(string folder, IEnumerable<T> pictured) where T : struct, Enum
    {
        T[] all = [.. Enum.GetValues<T>().Skip(1)]; // the first is None

        // Order counts here: the icons must follow the enum's values, whereas the folder's list is
        // sorted before it is compared.
        Assert.Equal(all, pictured);
        Assert.Equal(all.Select(type => $"accessories/{folder}/{type}").Order(StringComparer.OrdinalIgnoreCase), GameContent.Shared.List($"accessories/{folder}").Order(StringComparer.OrdinalIgnoreCase));
    }
}
