namespace Pavuro.Model;

/// <summary>What a session is for: building, playing or dressing an avatar.</summary>
public enum QBGameMode
{
    Edit = 0,
    Play = 1,
    CharacterEditor = 2,
}
