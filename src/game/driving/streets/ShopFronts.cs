namespace Kestrum;

/// <summary>Puts somebody behind each shop's door of a town. A board or the house itself tells whose it is.</summary>
public sealed class ShopFronts : Component, IChecked
{
    const string Board = "firm ";

    /// <summary>In meters: what counts as the shop, and where its middle is, seen from the board over it or from where its house stands.</summary>
    static readonly Vector3 front = new(7, 2.3f, 0.5f), belowBoard = new(0, -1.9f, 0), atHouse = new(0, 1.3f, 0.1f);

    /// <summary>Their shops, or the houses in them.</summary>
    public List<SceneObject> streets = [];

    /// <summary>Firms that the whole town knows, with the word that stands on a board.</summary>
    public List<string> firms = [];

    /// <summary>And those that have a house of their own, by its name.</summary>
    public Dictionary<string, string> houses = [];

    /// <summary>Of other houses what the town calls them, and what is said there.</summary>
    public Dictionary<string, string> names = [], words = [];

    /// <summary>What the others say.</summary>
    public List<string> answers = [];
    public Offer knock = new();
    public SoundID sound = null!;

    protected override void OnStarted()
    {
        foreach (SceneObject thing in streets.SelectMany(static street => street.Children).ToArray())
            if (houses.TryGetValue(thing.Name, out string? owner)) Open(thing, atHouse, NameOf(owner), WordOf(owner));
            else if (words.TryGetValue(thing.Name, out string? word)) Open(thing, atHouse, names.GetValueOrDefault(thing.Name, ""), word);
            else if (thing.Name.StartsWith(Board))
            {
                string[] board = thing.Name[Board.Length..].Split(' ');
                // There are several in one trade, and only the first one has its name.
                if (firms.Contains(board[0]) && board.Length == 1) Open(thing, belowBoard, NameOf(board[0]), [WordOf(board[0]), .. answers]);
                else Open(thing, belowBoard, "", [.. answers]);
            }
    }

    void Open(SceneObject thing, Vector3 middle, string name, params string[] words)
    {
        SceneObject door = thing.Parent!.AddChild($"shop {thing.Name}");
        door.Transform.SetPose(thing.Transform.Position, thing.Transform.Rotation);
        door.Add(new BoxCollider { Center = middle, Size = front, IsTrigger = true });
        door.Add(new ShopFront { main = knock, Knock = sound, Words = words, nameId = name });
    }

    static string WordOf(string firm) => $"sponsor_{firm}";
    static string NameOf(string firm) => $"sponsor_{firm}_name";

    void IChecked.Check(Complaints complaints)
    {
        Offer.Check(complaints, nameof(knock), knock);
        foreach (string text in answers.Concat(names.Values).Concat(words.Values)) RLM.CheckText(complaints, nameof(answers), text);
        foreach (string firm in firms.Concat(houses.Values))
        {
            RLM.CheckText(complaints, nameof(firms), WordOf(firm));
            RLM.CheckText(complaints, nameof(firms), NameOf(firm));
        }
    }
}
