namespace Kestrum;

/// <summary>Puts somebody behind each shop's door of a street. Its board tells whose it is.</summary>
public sealed class ShopFronts : Component, IChecked
{
    const string Board = "firm ";

    /// <summary>In meters, below the board.</summary>
    static readonly Vector3 front = new(4.6f, 2.3f, 0.5f);
    const float BelowBoard = 1.9f;

    [MainField] public SceneObject street = null!;

    /// <summary>By the firm on the board: what everybody knows it for.</summary>
    public Dictionary<string, string> firms = [];

    /// <summary>What the others say.</summary>
    public List<string> answers = [];
    public Offer knock = new();
    public SoundID sound = null!;

    protected override void OnStarted()
    {
        int count = 0;
        foreach (SceneObject board in street.Children.ToArray())
        {
            if (!board.Name.StartsWith(Board)) continue;
            string firm = board.Name[Board.Length..], trade = firm.Split(' ')[0], other = answers[count++ % answers.Count];
            SceneObject door = street.AddChild($"shop {firm}");
            door.Transform.SetPose(board.Transform.Position, board.Transform.Rotation);
            door.Add(new BoxCollider { Center = -BelowBoard * Vector3.UnitY, Size = front, IsTrigger = true });
            door.Add(new ShopFront { main = knock, Knock = sound, Words = firms.TryGetValue(trade, out string? known) ? [known, other] : [other] });
        }
    }

    void IChecked.Check(Complaints complaints)
    {
        Offer.Check(complaints, nameof(knock), knock);
        foreach (string text in answers.Concat(firms.Values)) RLM.CheckText(complaints, nameof(answers), text);
    }
}
