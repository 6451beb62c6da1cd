namespace Pavuro.Client.GameModes;

/// <summary>What it takes to win. Being built here.</summary>
public interface IWinningCondition
{
    bool Forfilled { get; }
}
