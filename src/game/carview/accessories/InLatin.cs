namespace Kestrum;

/// <summary>Writes other alphabets with the letters that plates and signs have, near to how they sound.</summary>
static class InLatin
{
    // Of Hindi: between two consonants one hears an A that nobody writes.
    const char FirstConsonant = 'क', LastConsonant = 'ह';

    /// <summary>Each begins with the letter it is for. Korean syllables come taken apart into their three sounds.</summary>
    static readonly Dictionary<char, string> letters = Read(
        "ßSS ŁL ĐD ØO ÆAE ŒOE ıI",
        "АA БB ВV ГG ДD ЕE ЖZH ЗZ ИI КK ЛL МM НN ОO ПP РR СS ТT УU ФF ХKH ЦTS ЧCH ШSH ЩSCH ЫY ЭE ЮYU ЯYA",
        "अA आA इI ईI उU ऊU ऋRI एE ऐAI ओO औAU \u093EA \u093FI \u0940I \u0941U \u0942U \u0943RI \u0947E \u0948AI \u094BO \u094CAU \u0902N \u0901N \u0903H",
        "कK खKH गG घGH ङN चCH छCH जJ झJH ञN टT ठTH डD ढDH णN तT थTH दD धDH नN पP फPH बB भBH मM यY रR लL वV शSH षSH सS हH",
        "اA بB پP تT ٹT ثS جJ چCH حH خKH دD ڈD ذZ رR ڑR زZ ژZH سS شSH صS ضZ طT ظZ عA غGH فF قQ کK كK گG لL مM نN ںN وO ہH هH ھH یI يI ىI ےE",
        InOrder('\u1100', "G KK N D TT R M B PP S SS - J JJ CH K T P H"),
        InOrder('\u1161', "A AE YA YAE EO E YEO YE O WA WAE OE YO U WO WE WI YU EU UI I"),
        InOrder('\u11A8', "K K K N N N T L K M L L L P L M P P T T NG T T K T P T"));

    /// <summary>Of a capital, if it has one, with what follows; null for what is no letter of these.</summary>
    public static string? Of(char sign, char next) => char.IsDigit(sign) ? $"{char.GetNumericValue(sign)}"
        : letters.GetValueOrDefault(sign) is { } sound ? IsConsonant(sign) && IsConsonant(next) ? sound + 'A' : sound
        : null;

    static bool IsConsonant(char sign) => sign is >= FirstConsonant and <= LastConsonant;

    /// <summary>The hyphen stands for what is not heard.</summary>
    static string InOrder(char first, string sounds) => string.Join(' ', sounds.Split(' ').Select((sound, i) => $"{(char)(first + i)}{sound.Trim('-')}"));

    static Dictionary<char, string> Read(params string[] alphabets) => string.Join(' ', alphabets).Split(' ').ToDictionary(static one => one[0], static one => one[1..]);
}
