namespace Pavuro.Model;

/// <summary>The rules for which a world was made.</summary>
public enum QBGameType
{
    None = 0,
    Classic = 1,
    Platformer = 2,
}

/// <summary>The purpose of a session: building, playing or editing an avatar.</summary>
public enum QBGameMode
{
    Edit = 0,
    Play = 1,
    CharacterEditor = 2,
}

/// <summary>The state of the current round.</summary>
public enum QBGameStateType
{
    None = 0,
    Round = 1,
    RoundEnded = 2,
}
