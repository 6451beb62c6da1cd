namespace Pavuro.Client.Avatars;

/// <summary>An animation that a body starts, with the start time in milliseconds of the server's clock.</summary>
public readonly record struct AnimationData(string State, int TimeStamp)
{
    public override string ToString() => $"State: {State}. TimeStamp {TimeStamp}.";
}
