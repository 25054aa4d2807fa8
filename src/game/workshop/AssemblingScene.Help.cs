namespace Kestrum;

public sealed partial class AssemblingScene
{
    public AssemblingHelpSystem? help;
    public HintsManager? hints;
    public AssemblingTutorManager? tutor;

    /// <summary>What whoever guides here points at.</summary>
    [NotAuthored] public AssemblingHelpMarker? nextMarker;

    /// <summary>Somebody else points the way for now; two markers would lead nowhere.</summary>
    [NotAuthored] public bool isLedElsewhere;
}
