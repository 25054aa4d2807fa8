namespace Kestrum;

public sealed partial class AssemblingScene
{
    public AssemblingHelpSystem? help;
    public HintsManager? hints;
    public AssemblingTutorManager? tutor;
}
