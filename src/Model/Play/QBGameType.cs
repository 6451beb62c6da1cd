namespace Pavuro.Model;

/// <summary>The rules that a world was made for.</summary>
public enum QBGameType
{
    None = 0,
    Classic = 1,
    Platformer = 2,
}
