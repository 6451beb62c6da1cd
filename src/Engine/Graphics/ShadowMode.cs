namespace Pavuro.Engine;

public enum ShadowMode
{
    CastAndReceive,
    Off,

    /// <summary>Invisible itself; only its shadow is seen.</summary>
    ShadowOnly,
}
