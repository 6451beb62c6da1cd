namespace Pavuro.Client.Avatar;

/// <summary>A movement that a body takes up, and when its owner did, in ms of server time.</summary>
public readonly record struct AnimationData(string State, int TimeStamp)
{
    public override string ToString() => $"State: {State}. TimeStamp {TimeStamp}.";
}
