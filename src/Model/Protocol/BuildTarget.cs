namespace Pavuro.Model;

/// <summary>The platform that a client was built for.</summary>
public enum BuildTarget : byte
{
    StandAlone = 1,
    WebGL = 2,
    Android = 3,
    IOS = 4,
}
