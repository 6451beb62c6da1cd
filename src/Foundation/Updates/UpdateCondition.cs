namespace Pavuro.Foundation;

/// <summary>When a subscriber wants to run. Several may be combined: any of them will do.</summary>
[Flags]
public enum UpdateCondition
{
    ALLWAYS = 1,

    /// <summary>In the world, in play mode.</summary>
    INGAME = 2,

    /// <summary>In the world, in edit mode.</summary>
    EDITOR = 4,

    /// <summary>While a builder tries the world out.</summary>
    EDITOR_PLAYMODE = 8,
}
