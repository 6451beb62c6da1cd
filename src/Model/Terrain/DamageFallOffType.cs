namespace Pavuro.Model;

/// <summary>How an explosion's damage falls from its centre to its radius.</summary>
public enum DamageFallOffType
{
    NoFallOff = 0,
    Linear = 1,
}
