namespace Kestrum;

/// <summary>Asks whoever goes to the door before the car is finished.</summary>
public sealed class OrderLeaveUI : LeaveQuestion;
