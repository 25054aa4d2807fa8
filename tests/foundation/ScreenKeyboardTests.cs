/*
 * Checks the on-screen keyboard from opening to submitting, and how typed letters join into
 * syllables. The device that reported last decides whether confirming a field opens the keyboard.
 * Keys then go through Focus, which must return to the field when it is done.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ScreenKeyboardTests
{
    [Theory]
    [InlineData(InputDevice.Gamepad, "Q w", "submitted Q w")]
    [InlineData(InputDevice.Touch, "Q w", "submitted Q w")]
    [InlineData(InputDevice.Keyboard, "", "submitted ")] // he has letters of his own
    public void WhoHasNoKeysWritesOnTheScreen(InputDevice device, string expected, string end)
    {
        using var test = new TestStage(GameContent.Shared);
        RLM.Init((int)ELanguage.English);
        SceneObject screen = test.Add("screen");
        screen.Add<Canvas>();
        InputField name = test.Stage.Content.Template("ui/input").Spawn<InputField>(screen)!;
        ScreenKeyboard keyboard = test.Stage.Content.Template("ui/keyboard").Spawn<ScreenKeyboard>()!;
        List<string> heard = [];
        name.Submitted.Add(text => heard.Add($"submitted {text}"));
        name.Ended.Add(text => heard.Add($"ended {text}"));
        test.Stage.Input.HasTouchScreen = device == InputDevice.Touch;
        // A press is reported on the device under test before the field is confirmed, so the game
        // knows what the player holds.
        if (device == InputDevice.Touch) test.Stage.Input.ReportTouch(0, default, true);
        else test.Stage.Input.Report(device == InputDevice.Gamepad ? Key.South : Key.Enter, true);
        test.Run(1, 1f / 60);

        Focus focus = test.Stage.Interface.Focus;
        focus.Expect(); // he has chosen the field
        focus.Take(name);
        Press(InterfaceKey.Confirm);
        Assert.Equal(device != InputDevice.Keyboard, keyboard.IsOpen);
        if (keyboard.IsOpen)
        {
            // Read against the result: Q, a space, one step right to w, w twice, and the last one
            // erased.
            Press(InterfaceKey.Confirm, InterfaceKey.NextTab, InterfaceKey.Right, InterfaceKey.Confirm, InterfaceKey.Confirm, InterfaceKey.PreviousTab);
            Assert.Equal(expected, name.Text);
            Press(InterfaceKey.Done);
            Assert.Equal(name, focus.Control);
        }
        Assert.Equal([end], heard); // the screen that asked was not told that it was over before

        void Press(params ReadOnlySpan<InterfaceKey> keys)
        {
            foreach (InterfaceKey key in keys)
            {
                // Each key gets a frame of its own, so the next one meets the screen as this one
                // left it.
                focus.Press(key);
                test.Run(1, 1f / 60);
            }
        }
    }

    [Theory]
    [InlineData("ㅎㅏㄴㄱㅡㄹ", "한글")]
    [InlineData("ㅇㅏㄴㅈㅇㅏ", "앉아")]
    [InlineData("ㅇㅏㄴㅈㅏ", "안자")]     // what ended a syllable begins the next
    [InlineData("ㄱㅘㅈㅏ", "과자")]
    [InlineData("ㄱㅗㅏㅎㅏㄱ", "과학")]
    [InlineData("ㄱㅗㅏㅎ<<", "고")]        // one key at a time
    [InlineData("Kㅋㅋㅏ", "Kㅋ카")]
    [InlineData("\u0930\u093e\u092e<<", "\u0930")] // र from राम
    [InlineData("Ж<é", "é")]
    public void LettersJoinAsTheyAreTyped(string keys, string expected)
    {
        string text = "";
        // "<" stands for erasing. ㄱㅗㅏㅎ grows through 고 and 과 to 괗, and two erasures lead back over
        // 과 to 고, so a joined vowel comes apart again. In the last case erasing the only letter
        // leaves an empty text, to which the next is added.
        foreach (char key in keys) text = key == '<' ? TypedLetters.Erase(text) : TypedLetters.Add(text, key.ToString());

        Assert.Equal(expected, text);
    }
}
