/*
 * Tells how far a quest has come; QuestSave.status holds it.
 */
namespace Kestrum;

public enum EQuestStatus { Unavailable, PossibleToStart, Started, ReadyToSubmit, Completed, Blocked, Failed }
