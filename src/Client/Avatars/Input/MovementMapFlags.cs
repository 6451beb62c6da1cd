namespace Pavuro.Client.Avatars;

/// <summary>Movement controls that are held.</summary>
[Flags]
public enum MovementMapFlags
{
    None = 0,
    Left = 1,
    Forward = 2,
    Right = 4,
    Back = 8,
    Jump = 16,
}
