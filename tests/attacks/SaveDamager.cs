using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestrum.Tests;

/// <summary>What disks, cleaners, copy programs and curious people do to a save folder. The same number always does the same.</summary>
static class SaveDamager
{
    static readonly Func<Random, byte[], byte[]>[] ofBytes = [Cut, static (_, _) => [], Zeros, Flip, Repeat];
    static readonly JsonLoadSettings asItStands = new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Replace };

    /// <summary>Gives back what it did, one line for each file.</summary>
    public static string Damage(string folder, int number)
    {
        var chance = new Random(number);
        string[] files = [.. Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal)];
        var done = new StringBuilder();
        for (int left = chance.Next(4) == 0 ? chance.Next(2, files.Length) : 1; left > 0; left--)
        {
            // The larger a file, the more there is to damage; the small ones come often enough.
            string file = files[chance.Next(files.Length)];
            if (!File.Exists(file)) continue;
            string what = DamageFile(chance, file, files);
            // The save before is mostly damaged in the same way, or the game would only ever go back to it.
            if (chance.Next(4) > 0) CopyOver(file, file + ".previous");
            done.Append($"{Path.GetFileName(file)}: {what}; ");
        }
        if (chance.Next(8) == 0) done.Append(DamageBeside(chance, folder, files));
        return done.ToString();
    }

    static string DamageFile(Random chance, string file, string[] files)
    {
        switch (chance.Next(12))
        {
            case 0:
                File.Delete(file);
                return "missing";
            case 1:
                File.Delete(file);
                Directory.CreateDirectory(chance.Next(2) == 0 ? file : Path.Combine(file, "more"));
                return "a folder";
            case 2:
                string other = files[chance.Next(files.Length)];
                CopyOver(other, file);
                return $"holds {Path.GetFileName(other)}";
            case <= 5:
                Func<Random, byte[], byte[]> damage = ofBytes[chance.Next(ofBytes.Length)];
                File.WriteAllBytes(file, damage(chance, File.ReadAllBytes(file)));
                return damage.Method.Name.Contains('<') ? "emptied" : damage.Method.Name;
            default:
                return ChangeValues(chance, file);
        }
    }

    /// <summary>Reads like a record, but tells of things that cannot be.</summary>
    static string ChangeValues(Random chance, string file)
    {
        JObject record;
        try
        {
            record = JObject.Parse(File.ReadAllText(file), asItStands);
        }
        catch (JsonException)
        {
            return "damaged already";
        }
        List<string> changed = [];
        for (int left = chance.Next(1, 4); left > 0; left--)
        {
            JProperty[] fields = [.. record.Descendants().OfType<JProperty>()];
            if (fields.Length == 0) break;
            JProperty field = fields[chance.Next(fields.Length)];
            JToken now = Strange(chance, field.Value);
            changed.Add($"{field.Path} = {now.ToString(Formatting.None)[..Math.Min(now.ToString(Formatting.None).Length, 30)]}");
            field.Value = now;
        }
        File.WriteAllText(file, record.ToString(Formatting.None));
        return string.Join(", ", changed);
    }

    static JToken Strange(Random chance, JToken value)
    {
        JToken[] numbers = [-1, 0, int.MaxValue, int.MinValue, long.MaxValue, 1e30, -1e30, 1e308, double.NaN, double.PositiveInfinity, 0.5];
        JToken[] others = [JValue.CreateNull(), "", "soup", new string('x', 100_000), new JArray(), new JObject(), new JArray(1, JValue.CreateNull(), "2"), new JObject { ["x"] = 1 }, true, "../../elsewhere", "<size=900>{0}"];
        bool isNumber = value.Type is JTokenType.Integer or JTokenType.Float;
        return (isNumber ? chance.Next(4) > 0 : chance.Next(4) == 0) ? numbers[chance.Next(numbers.Length)] : others[chance.Next(others.Length)];
    }

    /// <summary>What lies there besides the records.</summary>
    static string DamageBeside(Random chance, string folder, string[] files)
    {
        string[] names = ["unfinished", "unfinished.new", "in-use", "session", "session.new", "events", "log.txt", "log.previous.txt", .. files.Select(static file => Path.GetFileName(file) + ".new")];
        string name = names[chance.Next(names.Length)], file = Path.Combine(folder, name);
        if (Directory.Exists(file)) return "";
        File.Delete(file);
        if (chance.Next(2) == 0) Directory.CreateDirectory(Path.Combine(file, "more"));
        else File.WriteAllBytes(file, Noise(chance, names));
        return $"{name}: {(Directory.Exists(file) ? "a folder" : "noise")}";
    }

    static byte[] Noise(Random chance, string[] names)
    {
        if (chance.Next(2) == 0) return Encoding.UTF8.GetBytes(string.Join('\n', Enumerable.Range(0, 5).Select(_ => names[chance.Next(names.Length)])));
        var noise = new byte[chance.Next(200)];
        chance.NextBytes(noise);
        return noise;
    }

    static byte[] Cut(Random chance, byte[] bytes) => bytes[..chance.Next(bytes.Length + 1)];

    static byte[] Zeros(Random chance, byte[] bytes)
    {
        int from = chance.Next(2) == 0 ? 0 : chance.Next(bytes.Length + 1);
        Array.Clear(bytes, from, bytes.Length - from);
        return bytes;
    }

    static byte[] Flip(Random chance, byte[] bytes)
    {
        for (int left = chance.Next(1, 9); left > 0 && bytes.Length > 0; left--) bytes[chance.Next(bytes.Length)] ^= (byte)(1 << chance.Next(8));
        return bytes;
    }

    static byte[] Repeat(Random chance, byte[] bytes) => [.. bytes[..chance.Next(bytes.Length + 1)], .. bytes];

    static void CopyOver(string from, string to)
    {
        if (from == to || !File.Exists(from) || Directory.Exists(to)) return;
        File.Copy(from, to, overwrite: true);
    }
}
