namespace Pavuro.Model;

/// <summary>What the avatar of a spawn role is doing.</summary>
[Flags]
public enum SpawnRoleModeType
{
    None = 0,
    Playing = 1 << 0,
    Dead = 1 << 1,
    Hidden = 1 << 2,
}
