using static Pavuro.Model.AvatarModifierPackageType;

namespace Pavuro.Model;

/// <summary>What server and client have to know alike of the things that happen to bodies.</summary>
public static class BodyEffects
{
    /// <summary>How much of what hits a giant hurts him.</summary>
    public const float LargeBodysHarm = 0.5f;

    /// <summary>Under which players share that it acts on them.</summary>
    public static string KeyOf(AvatarModifierPackageType effect) => "_" + effect;

    /// <summary>In seconds, unless it is renewed. 0 for what only the client knows that feels it.</summary>
    public static float DurationOf(AvatarModifierPackageType effect) => effect switch
    {
        Mutant => 20,
        NinjaRun => 7,
        Shrunken or Enlarged => 35,
        _ => 0,
    };

    /// <summary>What it takes from a body's health in a second.</summary>
    public static float HarmOf(AvatarModifierPackageType effect) => effect == FlamerBurn ? 25 : 0;

    /// <summary>How many times as fast a body runs.</summary>
    public static float SpeedOf(AvatarModifierPackageType effect) => effect switch
    {
        Mutant => 1.25f,
        NinjaRun => 3,
        Enlarged => 1.5f,
        Shrunken => 0.4f,
        _ => 1,
    };
}
