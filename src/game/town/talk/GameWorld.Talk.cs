namespace Kestrum;

public sealed partial class GameWorld
{
    public ActionsSystem actionsSystem => field ??= new ActionsSystem(this);
}
