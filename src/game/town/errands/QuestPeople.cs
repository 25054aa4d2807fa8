/*
 * Searches the stage's scenes, inactive objects included, for the first NpcController with that
 * nameId; null when nobody has it.
 */
namespace Kestrum;

static class QuestPeople
{
    /// <summary>Near or far, awake or not.</summary>
    public static NpcController? Find(Stage stage, string nameId)
    {
        List<NpcController> everybody = [];
        stage.Scenes.FindAll(everybody, includeInactive: true);
        return everybody.Find(one => one.nameId == nameId);
    }
}
