namespace Pavuro.Model;

/// <summary>How a path repeats.</summary>
public enum MoverPattern
{
    Loop = 0,
    PingPong = 1,
}
