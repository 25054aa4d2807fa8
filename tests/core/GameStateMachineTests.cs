/*
 * Drives a GameStateMachine through layers of states and compares the diary the states keep: "+a"
 * when a is entered, "-a" when it is left. A change is only requested by a call and carried out
 * while the stage runs, so test.Run has to come before the diary is read. The order of the entries
 * is part of what is tested.
 */
namespace Kestrum.Tests;

public sealed class GameStateMachineTests : IDisposable
{
    readonly TestStage test = new();
    readonly GameStateMachine machine;
    readonly List<string> diary = [];

    public GameStateMachineTests()
    {
        machine = test.Add("scene").Add<GameStateMachine>();
        foreach (string name in new[] { "a", "b", "c" }) machine.RegisterState(new Noted(name, diary), name);
    }

    public void Dispose() => test.Dispose();

    /// <summary>
    /// In "new a, same b, new c, back", a and b share a layer. Entering c leaves that layer from
    /// the top, b before a, and going back enters b before a again.
    /// </summary>
    [Theory]
    [InlineData("new a", "+a")]
    [InlineData("new a, new b, back", "+a -a +b -b +a")]
    [InlineData("new a, over b, back", "+a +b -b +a")]            // what lies below is entered again, though it never left
    [InlineData("new a, same b, back, back", "+a +b -b +a")]      // the last one stays
    [InlineData("new a, same b, new c, back", "+a +b -b -a +c -c +b +a")]
    [InlineData("new a, unknown, back", "+a")]
    public void StatesComeAndGo(string steps, string expected)
    {
        foreach (string step in steps.Split(", "))
        {
            switch (step.Split(' '))
            {
                case ["new", var tag]: machine.EnterOnNewLayer(tag, exitPreviousLayer: true, delay: 0); break;
                case ["over", var tag]: machine.EnterOnNewLayer(tag, exitPreviousLayer: false, delay: 0); break;
                case ["same", var tag]: machine.EnterOnSameLayer(tag, exitPreviousState: false, delay: 0); break;
                case ["back"]: machine.ReturnToAnyPrevious(); break;
                // Catches the single word "unknown", as "back" is taken by the case above. No
                // state has that tag, so the diary must not change.
                case [var unknown]: machine.EnterOnNewLayer(unknown, exitPreviousLayer: true, delay: 0); break;
            }
            // Lets the change finish before the next step, which would otherwise call it off.
            test.Run(2);
        }
        Assert.Equal(expected, string.Join(' ', diary));
    }

    [Fact]
    public void ANewChangeCallsOffTheOneThatWaits()
    {
        // Both changes wait half a second and the second replaces the first, so a is neither
        // entered nor left.
        machine.EnterOnNewLayer("a", exitPreviousLayer: true, delay: 0.5f);
        machine.EnterOnNewLayer("b", exitPreviousLayer: false, delay: 0.5f);
        test.Run(10);

        Assert.Equal(["+b"], diary);
    }

    [Fact]
    public void AStateThatFailsDoesNotKeepTheOthersOut()
    {
        machine.RegisterState(new Noted("x", diary) { Fails = true }, "x");
        machine.EnterOnNewLayer("x", exitPreviousLayer: true, delay: 0);
        // The requests pile up without a run between them. Only the last entry is checked, since
        // what counts is that b gets in after x has failed.
        machine.EnterOnNewLayer("a", exitPreviousLayer: true, delay: 0);
        machine.ReturnToAnyPrevious();
        machine.EnterOnNewLayer("b", exitPreviousLayer: false, delay: 0);
        test.Run(3);

        Assert.Equal("+b", diary[^1]);
        Assert.NotEmpty(test.Log);
    }

    sealed class Noted(string name, List<string> diary) : IState
    {
        public bool Fails;

        public Task Enter(CancellationToken token) => Note($"+{name}");
        public Task Exit(CancellationToken token) => Note($"-{name}");

        Task Note(string line)
        {
            // Throws before the diary is written and before there is a task, so the machine meets
            // the exception in the call itself and a failed state leaves no line.
            if (Fails) throw new InvalidOperationException(line);
            diary.Add(line);
            return Task.CompletedTask;
        }
    }
}
