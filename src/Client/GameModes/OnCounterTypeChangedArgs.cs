namespace Pavuro.Client.GameModes;

/// <summary>A player's count has changed.</summary>
/// <param name="otherID">Who else had part in it, such as the victim; -1 for nobody.</param>
public sealed class OnCounterTypeChangedArgs(int count, GameStatCounterType counterType, int actorNumber, QBTeam team, int otherID = -1) : EventArgs
{
    /// <summary>After the change.</summary>
    public int Count { get; } = count;

    public GameStatCounterType CounterType { get; } = counterType;

    public int ActorNumber { get; } = actorNumber;

    public QBTeam Team { get; } = team;

    public int OtherID { get; } = otherID;

    public override string ToString() => $"CounterType: {CounterType}. Value: {Count}. ActorNumber: {ActorNumber}. Team: {Team}. OtherID: {OtherID}.";
}
