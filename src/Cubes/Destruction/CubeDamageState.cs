namespace Pavuro.Cubes;

/// <summary>What the damage so far does to a cube.</summary>
public enum CubeDamageState
{
    NoDamage = 0,
    ReceivedDamage = 1,
    Destroyed = 2,
}
