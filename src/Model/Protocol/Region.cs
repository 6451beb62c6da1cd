namespace Pavuro.Model;

/// <summary>The installations of the game.</summary>
public enum Region : byte
{
    dev = 0,
    test = 1,
    friends = 2,
    brazil = 3,
    www = 4,
}
