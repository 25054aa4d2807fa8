namespace Kestrum;

/// <summary>What is said to a newcomer, and when. Times are in seconds.</summary>
public sealed class AssemblingTutorConfig : Asset
{
    public float startDelay = 1, endAnimStartConfig = 1;

    /// <summary>Share of the car at which he hears that he is nearly there.</summary>
    public float keepGoingFrom = 0.845f;

    /// <summary>Of the hand from the middle of the button, in pixels of the screen.</summary>
    public Vector2 handBtnOffset;
    public LevelDialogueData dialogue_hello = null!, dialogue_keep_going = null!, dialogue_screws = null!, dialogue_well_done = null!, dialogue_home = null!;
}
