/*
 * Follows texts from their files to the screen: the mistakes that Content.Check finds, English in
 * place of a missing translation, groups of texts that are loaded by name, and the way fonts, line
 * breaks and numbers treat different scripts. The tests of files write small content folders of
 * their own, the others use the game's shared content. Language and loaded texts outlive a test,
 * so those that change them go back to English at the end.
 */
using Kestrum.Platform;

namespace Kestrum.Tests.Texts;

[Collection(TheWorld.Name)]
public sealed class TextTests
{
    [Theory]
    [InlineData("localizations/main/English/a.jsonc", "\"Hi\": \"Hi\"", "lower case")]
    [InlineData("localizations/main/English/b.jsonc", "\"hello\": \"Hi\"", "another file")]
    [InlineData("localizations/main/German/b.jsonc", "\"greeting\": \"Hallo <val1>\"", "other <val> places")]
    [InlineData("localizations/main/German/b.jsonc", "\"old\": \"Alt\"", "no English text")]
    [InlineData("localizations/main/Germn/b.jsonc", "\"old\": \"Alt\"", "texts belong into")]
    public void MistakesInTextsAreFound(string path, string text, string expected)
    {
        using var folder = new ContentFolder(
            ("localizations/main/English/a.jsonc", "{ \"LocalizationPreset\": { \"hello\": \"Hello\", \"greeting\": \"Hello <val>\" } }"),
            ("localizations/main/German/a.jsonc", "{ \"LocalizationPreset\": { \"hello\": \"Hallo\" } }"));
        folder.Write(path, $"{{ \"LocalizationPreset\": {{ {text} }} }}");

        // One mistake may bring others, so only the expected one is looked for: the first row
        // overwrites the English file, and the German "hello" loses its English text with it.
        Assert.Contains(new Content(folder.Folder, Kestrum.ContentFolder.Code).Check(), mistake => mistake.ToString().Contains(expected));
    }

    [Fact]
    public void ATextThatNobodyHasTranslatedYetIsShownInEnglish()
    {
        using var folder = new ContentFolder(
            ("localizations/main/English/a.jsonc", "{ \"LocalizationPreset\": { \"hello\": \"Hello\", \"new\": \"New\" } }"),
            ("localizations/main/German/a.jsonc", "{ \"LocalizationPreset\": { \"hello\": \"Hallo\" } }"));
        var content = new Content(folder.Folder, Kestrum.ContentFolder.Code);

        // A missing translation is no mistake; only NotYetIn tells of it.
        Assert.Empty(content.Check());
        Assert.Equal(["new"], LocalizationsDB.NotYetIn(ELanguage.German, content));
        using (new TestStage(content))
        {
            RLM.ChangeLanguageAndNotify((int)ELanguage.German);
            Assert.Equal(("Hallo", "New"), (RLM.Translate("hello"), RLM.Translate("new")));
        }
        // The small stage is gone by now. A stage with the shared content and a change of language
        // bring back the game's own texts for the tests that follow.
        using var game = new TestStage(GameContent.Shared);
        RLM.ChangeLanguageAndNotify((int)ELanguage.English);
    }

    [Fact]
    public void ATalkBringsItsWordsAndTheyFollowTheLanguage()
    {
        using var folder = new ContentFolder(
            ("localizations/main/English/a.jsonc", "{ \"LocalizationPreset\": { \"hello\": \"Hello\" } }"),
            ("localizations/npc_pell/English/talk.jsonc", "{ \"LocalizationPreset\": { \"ships\": \"No ships\", \"tide\": \"High tide\" } }"),
            ("localizations/npc_pell/German/talk.jsonc", "{ \"LocalizationPreset\": { \"ships\": \"Keine Schiffe\" } }"));
        var content = new Content(folder.Folder, Kestrum.ContentFolder.Code);
        Assert.Empty(content.Check());
        // Counts the words of npc_pell, too, though nobody has loaded that group yet.
        Assert.Equal(["hello", "tide"], LocalizationsDB.NotYetIn(ELanguage.German, content));
        using (new TestStage(content))
        {
            RLM.ChangeLanguageAndNotify((int)ELanguage.English);
            // A key without a loaded text comes back as it is, which shows that the group is not
            // there yet.
            Assert.Equal("ships", RLM.Translate("ships"));
            LocalizationsDB.LoadGroup("npc_pell", RLM.LanguageIndex, force: false);
            Assert.Equal("No ships", RLM.Translate("ships"));
            RLM.ChangeLanguageAndNotify((int)ELanguage.German);
            // The group changes language without being loaded again, and "tide", which has no
            // German text, stays English.
            Assert.Equal(("Keine Schiffe", "High tide"), (RLM.Translate("ships"), RLM.Translate("tide")));
        }
        using var game = new TestStage(GameContent.Shared);
        // Takes back what this test loaded, so that later ones begin without these words.
        LocalizationsDB.UnloadGroup("npc_pell");
        RLM.ChangeLanguageAndNotify((int)ELanguage.English);
    }

    [Theory]
    [InlineData("Łódź Wójcik")]
    [InlineData("Şule Işık Doğan")]
    [InlineData("Ελένη Παππά")]
    [InlineData("Nguyễn Thị Đượm")]
    [InlineData("김민수")]
    [InlineData("क्षत्रिय", 4)] // its letters join
    [InlineData("عائشہ ٹھاکر")]
    [InlineData("Іван 🚗 ←→↑↓")]
    public void EverybodyCanWriteHisName(string name, int signs = 0)
    {
        foreach (string style in (string[])["text", "strong", "head", "label"])
        {
            var (text, layout) = (new RichText(), new TextLayout());
            text.Read(name, hasTags: false, palette: null);
            layout.Read(text, GameContent.Shared.Asset<Font>($"ui/fonts/{style}"), size: 30, lineHeight: 0, hasFixedDigits: false);
            // By the convention of OpenType, glyph 0 is what a font gives for a letter it lacks.
            Assert.DoesNotContain(layout.Glyphs.ToArray(), sign => sign.Id == 0);
            // Only the Devanagari row sets a limit: its eight characters have to join into four
            // glyphs or fewer. The lower bound of 1 keeps an empty layout from passing.
            if (signs > 0) Assert.InRange(layout.Glyphs.Length, 1, signs);
        }
    }

    [Fact]
    public void NoLineBeginsInsideASyllable()
    {
        var (text, layout) = (new RichText(), new TextLayout());
        text.Read("म्यूज़िक", hasTags: false, palette: null);
        layout.Read(text, GameContent.Shared.Asset<Font>("ui/fonts/text"), size: 30, lineHeight: 0, hasFixedDigits: false);
        // Many widths are tried, so that the line breaks fall in different places of the word.
        for (int width = 30; width < 120; width++)
        {
            layout.Arrange(width);
            // Glyphs with the same Letter belong together, so a line must not begin with the
            // Letter on which the one before it ended. The first line has no glyph before it and
            // is left out.
            foreach (TextLine line in layout.Lines.Skip(1))
                Assert.NotEqual(layout.Glyphs[line.FirstGlyph - 1].Letter, layout.Glyphs[line.FirstGlyph].Letter);
        }
    }

    /// <summary>
    /// The oil is 0.8 of 10 litres, hence 8.0. A no-break space keeps the number and its unit on
    /// one line.
    /// </summary>
    [Theory]
    [InlineData(ELanguage.English, "1,000", "8.0\u00a0L")]
    [InlineData(ELanguage.German, "1.000", "8,0\u00a0L")]
    [InlineData(ELanguage.Russian, "1\u00a0000", "8,0\u00a0л")]
    public void NumbersOnTheScreenFollowTheLanguage(ELanguage language, string money, string oil)
    {
        using var test = new TestStage(GameContent.Shared);
        RLM.Init((int)ELanguage.English);
        SceneObject purse = test.Add("purse");
        purse.Add(new Label());
        purse.Add(new CountingLabel()).SetNow(1000);
        UIWidget tank = GameContent.Shared.Template("ui/workshop/level").Spawn<UIWidget>()!;
        SceneObject notice = test.Add("notice");
        notice.Add(new Label());
        notice.Add(new LocalizedTextPrinter()).TranslatePrintWithReplace("save_failed", "there");

        // The purse and the notice were filled before this and have to rewrite themselves; the
        // tank is filled only afterwards.
        RLM.ChangeLanguageAndNotify((int)language);
        tank.ShowLiters(0.8f, 10, Color.White);

        Assert.Equal((money, oil), (purse.Get<Label>()!.Text, tank.Object.GetInTree<Label>()!.Text));
        Assert.Equal(RLM.TranslateInsert("save_failed", "there"), notice.Get<Label>()!.Text);
        RLM.ChangeLanguageAndNotify((int)ELanguage.English);
    }
}
