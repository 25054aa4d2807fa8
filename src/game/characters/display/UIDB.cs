/*
 * Holds pictures and colours as authored data and hands them out by enum value or by field. Icons
 * for commands and rewards are filled in by hand, so Check goes through their values and complains
 * about gaps. Those for plates, strobes and toys are instead gathered from the content by name, at
 * the first use of each property, and kept from then on.
 */
namespace Kestrum;

/// <summary>From so much on, 0 to 1, an amount has this colour.</summary>
[Authored]
public struct FuelColorData
{
    public float percent;
    public Color color;
}

/// <summary>Icons and colours that several screens choose from by a value of the game.</summary>
public sealed class UIDB : Asset, IChecked
{
    /// <summary>The first one is for the winner.</summary>
    public List<Sprite> medalIcons = [];

    /// <summary>The fullest first.</summary>
    public List<FuelColorData> fuelColors = [];
    public Color musicColorActive, musicColorIdle;
    public Dictionary<ERewardType, Sprite> rewardIcons = [];
    /// <summary>
    /// Authored under the key "commands", which is why Check files its complaints under that name
    /// and not the property's.
    /// </summary>
    [Authored("commands")] public Dictionary<ECommand, Sprite> CommandIconsMap = [];

    /// <summary>By kind of door.</summary>
    public List<Sprite> openSprites = [];
    public List<Color> colorsForMusicWires = [];
    public Color statGreen, statYellow, statRed;
    public Color tempCold, tempNormal, tempHeat, tempMax;
    public Sprite? tankFuel, tankOil, tankWashing, tankAntifreeze;

    /// <summary>Whatever has its picture in content/ui/accessories.</summary>
    public Dictionary<ENumberPlateType, Sprite> numberPlateIcons => field ??= Pictures<ENumberPlateType>("plates");
    public Dictionary<EStrobeType, Sprite> strobeLightIcons => field ??= Pictures<EStrobeType>("strobes");
    public Dictionary<EToyType, Sprite> toyIcons => field ??= Pictures<EToyType>("toys");

    public void Check(Complaints complaints)
    {
        foreach (ECommand command in CommandTable.Commands)
        {
            if (!CommandIconsMap.ContainsKey(command)) complaints.Add("commands", $"{command} has no icon");
            RLM.CheckText(complaints, "commands", $"command_{command}");
        }
        // Goes by the enum itself, so a new reward type draws complaints until it has both an icon
        // and a text.
        foreach (ERewardType type in Enum.GetValues<ERewardType>())
        {
            if (!rewardIcons.ContainsKey(type)) complaints.Add(nameof(rewardIcons), $"{type} has no icon");
            RLM.CheckText(complaints, nameof(rewardIcons), $"reward_{type}");
        }
    }

    /// <summary>
    /// Null for any other liquid, and also where the sprite was left empty.
    /// </summary>
    public Sprite? GetLiquidIcon(ECarLiquidType tankLiquidType) => tankLiquidType switch
    {
        ECarLiquidType.Fuel => tankFuel,
        ECarLiquidType.Oil => tankOil,
        ECarLiquidType.AntiFreeze => tankAntifreeze,
        ECarLiquidType.WashingFluid => tankWashing,
        _ => null,
    };

    /// <summary>
    /// The name of the enum value is the file name, so renaming a value loses its picture: EToyType
    /// values are sought as ui/accessories/toys/ plus their name. Values without a picture are left
    /// out, so look them up with TryGetValue.
    /// </summary>
    static Dictionary<T, Sprite> Pictures<T>(string folder) where T : struct, Enum
    {
        Content content = Stage.Current.Content;
        var found = new Dictionary<T, Sprite>();
        foreach (T type in Enum.GetValues<T>())
            if ($"ui/accessories/{folder}/{type}" is var path && content.Has<Sprite>(path)) found[type] = content.Asset<Sprite>(path);
        return found;
    }
}
