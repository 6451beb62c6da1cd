namespace Pavuro.Model;

/// <summary>The rules that a world was made for.</summary>
public enum QBGameType
{
    None = 0,
    Classic = 1,
    Platformer = 2,
}

/// <summary>What a session is for: building, playing or dressing an avatar.</summary>
public enum QBGameMode
{
    Edit = 0,
    Play = 1,
    CharacterEditor = 2,
}

/// <summary>Where a game stands between two rounds.</summary>
public enum QBGameStateType
{
    None = 0,
    Round = 1,
    RoundEnded = 2,
}
