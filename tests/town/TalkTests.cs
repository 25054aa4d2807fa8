/*
 * Walks small dialogue trees made in code through a Conversation and checks what it shows at each
 * step: its line, its answers, which of them count as given, and whether it goes on. Line, Answer
 * and Ways build the trees from ids, and a delegate handed to the Conversation decides which
 * conditions hold. Begin picks the opening, Answer follows a chosen answer, and GoOn leaves a line
 * that waits for none. The last test writes broken content to a temporary folder instead and
 * checks what Content.Check reports.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public sealed class TalkTests
{
    static readonly DialogueTree tree = new()
    {
        npcNodes =
        [
            Line(1, to: [11, 12]),
            Line(2, "rain", to: [11]),
            Line(3),
            Line(4, "car", to: []),
            Line(5, "rain", to: [3]),
        ],
        playerNodes = [Answer(11, to: [3, 4, 5]), Answer(12)],
    };

    // What holds; how often he was spoken to; what is answered to that; then what he says.
    [Theory]
    [InlineData("", 0, 11, 3)]         // whatever has no conditions
    [InlineData("car", 0, 11, 4)]      // what fits the day goes first
    [InlineData("car rain", 0, 11, 5)] // of several the last
    [InlineData("", 0, 12, null)]      // an answer that leads nowhere ends it
    [InlineData("", 1, 11, 3)]         // an opening that does not fit is passed over
    [InlineData("rain", 1, 11, 5)]
    public void HeSaysWhatFitsTheDay(string holds, int turn, int answer, int? expected)
    {
        // TrueForAll is true for an empty list, so lines without conditions hold in every case.
        // Contains looks for a substring, so "car rain" satisfies both car and rain.
        var talk = new Conversation(tree, conditions => conditions.TrueForAll(condition => holds.Contains(condition.targetStr)));
        talk.Begin(turn);
        Assert.Equal(turn == 1 && holds == "rain" ? 2 : 1, talk.Line!.id);

        talk.Answer(talk.Answers.Find(one => one.id == answer)!);

        Assert.Equal(expected, talk.Line?.id);
    }

    [Fact]
    public void AQuestionLeadsBackToTheOthersWhichKeepTheirPlaces()
    {
        var talk = new Conversation(new DialogueTree { npcNodes = [Line(1, to: [11, 12, 13]), Line(2, to: [3]), Line(3, to: [11, 12, 13])], playerNodes = [Answer(11, to: [2]), Answer(12, to: [2]), Answer(13)] }, static _ => true);
        talk.Begin(0);
        talk.Answer(talk.Answers[1]);
        talk.GoOn();
        Assert.Equal([false, true, false], talk.Answers.Select(talk.WasGiven));
        talk.Answer(talk.Answers[0]);
        talk.GoOn();
        Assert.Equal([true, true, false], talk.Answers.Select(talk.WasGiven));
    }

    [Fact]
    public void AnswersKeepTheirKeysWhateverALineLeavesOutOrAdds()
    {
        var talk = new Conversation(new DialogueTree { npcNodes = [Line(1, to: [11, 12, 14]), Line(2, to: [12, 14]), Line(3, to: [13, 14])], playerNodes = [Answer(11, to: [2]), Answer(12, to: [3]), Answer(13), Answer(14)] }, static _ => true);
        talk.Begin(0);
        talk.Answer(talk.Answers[0]);
        Assert.Equal([(11, true), (12, false), (14, false)], Shown());
        talk.Answer(talk.Answers[1]);
        Assert.Equal([(13, false), (12, true), (14, false)], Shown());

        IEnumerable<(int, bool)> Shown() => talk.Answers.Select(answer => (answer.id, talk.WasGiven(answer)));
    }

    /// <summary>He has called it across the street, and would answer with the same words.</summary>
    [Fact]
    public void NobodyAsksForWhatHeHasJustHeard()
    {
        // Answer 11 leads to the line whose lineId equals Heard, so it counts as given before
        // anyone has picked it.
        var talk = new Conversation(new DialogueTree { npcNodes = [Line(1, to: [11, 12]), new NpcTalkNode { id = 2, lineId = "wreck" }], playerNodes = [Answer(11, to: [2]), Answer(12)] }, static _ => true) { Heard = "wreck" };
        talk.Begin(0);
        Assert.Equal([true, false], talk.Answers.Select(talk.WasGiven));
    }

    [Fact]
    public void ThanksComeBeforeAnythingElse()
    {
        var talk = new Conversation(new DialogueTree { npcNodes = [Line(1, to: [11])], playerNodes = [Answer(11)] }, static _ => true);
        talk.Begin(0, "thanks");
        Assert.Equal(("thanks", true, 0), (talk.Line!.lineId, talk.GoesOn, talk.Answers.Count));
        talk.GoOn();
        Assert.Equal((1, 1), (talk.Line!.id, talk.Answers.Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverHasAnotherJobAsksBeforeTheGoodbye(bool hasOne)
    {
        // The delegate supplies the second tree, and its canTakeQuest decides whether the talk
        // runs on into it. With false, GoOn ends the talk and Line is null.
        var talk = new Conversation(new DialogueTree { canSubmitQuest = true, npcNodes = [Line(1)] }, static _ => true, () => new DialogueTree { canTakeQuest = hasOne, npcNodes = [Line(2)] });
        talk.Begin(0);
        Assert.Equal(hasOne, talk.GoesOn);
        talk.GoOn();
        Assert.Equal(hasOne ? 2 : null, talk.Line?.id);
        Assert.False(talk.GoesOn);
    }

    [Theory]
    [InlineData(""" "1": { "lineId": "next", "connections": [2] } """, "it leads to 2, which is not there")]
    [InlineData(""" "1": { "lineId": "nobody_wrote_this" } """, "there is no text 'nobody_wrote_this'")]
    [InlineData(""" "1": { "lineId": "next", "connections": [2] }, "2": { "lineId": "next", "connections": [2] } """, "goes round for ever")]
    [InlineData(""" "1": { "lineId": "next", "connections": [2] }, "2": { "lineId": "next", "conditions": [{ "type": "CarAssembled" }] } """, "exactly one must have no conditions")]
    [InlineData(""" "1": { "lineId": "next", "actions": [{ "actionType": "fly" }] } """, "nobody does 'fly'")]
    public void TheCheckFindsWhereATalkBreaksOff(string lines, string expected)
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            Directory.CreateDirectory(Path.Combine(folder, "localizations/main/English"));
            // Only "next" gets a text, so lines that use it add no mistake of their own and
            // Assert.Single can demand exactly one.
            File.WriteAllText(Path.Combine(folder, "localizations/main/English/talk.jsonc"), """{ "LocalizationPreset": { "next": "Go on" } }""");
            // The inserted lines land on the third line of the file, which is the number expected
            // below.
            File.WriteAllText(Path.Combine(folder, "broken.jsonc"), $$"""
                {
                  "DialogueTreeAsset": { "tree": { "npcNodes": {
                    {{lines}}
                  } } }
                }
                """);
            Mistake mistake = Assert.Single(new Content(folder, Kestrum.ContentFolder.Code).Check());
            Assert.Contains(expected, mistake.ToString());
            Assert.Contains("broken.jsonc:3", mistake.ToString());
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static NpcTalkNode Line(int id, string when = "", params int[] to) => new() { id = id, conditions = when == "" ? [] : [new PlayerCondition { targetStr = when }], connections = Ways(to) };
    static PlayerTalkNode Answer(int id, params int[] to) => new() { id = id, connections = Ways(to) };
    static List<TConnection> Ways(int[] to) => [.. to.Select(id => new TConnection { input = new TNPort { nodeId = id } })];
}
