/*
 * Opens a text dialog filled with the toy's present text and, on the answer, gives the attention
 * back, then assigns the text or refuses it.
 */
namespace Kestrum;

/// <summary>Asks the player what his toy shall say.</summary>
static class ToyWriting
{
    const int MostLetters = 12;

    public static void Ask(PlayerController player, ToyView toy)
    {
        TextInputUI input = toy.Stage.Content.Template("ui/ask_text").Spawn<TextInputUI>()!;
        input.Object.FindBelow("title")?.Get<Label>()?.Text = RLM.Translate("toy_text");
        input.inputField.LongestText = MostLetters;
        input.inputField.SetQuietly(toy.data!.customText ?? "");
        player.attention.Take(input, Holds.Everything);
        input.Show(text =>
        {
            player.attention.GiveBack(input);
            // Empty text is let through to the toy; other text that spells to nothing is refused.
            // The toy may be gone by the time he answers.
            if (text != "" && RaisedLetters.Spell(text) == "") PlayerMessages.Say("msg_no_such_letters");
            else if (toy.IsAlive()) toy.AssignText(text);
            input.Object.Destroy();
        });
    }
}
