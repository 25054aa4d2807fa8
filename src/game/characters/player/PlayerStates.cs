namespace Kestrum;

// What the player does with his whole body. Each place brings its own way to do it.

/// <summary>He walks about and works with his hands.</summary>
public abstract class StateOnFoot(GameStateMachine sm) : StateBase(sm);

/// <summary>He sits in his car.</summary>
public abstract class StateAtWheel(GameStateMachine sm) : StateBase(sm);

/// <summary>He turns the bolts of one part.</summary>
public abstract class StateAtBolts(GameStateMachine sm) : StateBase(sm);
