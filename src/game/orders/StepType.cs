namespace Kestrum;

/// <summary>A kind of work that customers ask for.</summary>
public enum StepType { Repair, Repaint, Polish, Clean, BalanceTires, Custom }
