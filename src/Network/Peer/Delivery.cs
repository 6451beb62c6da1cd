namespace Pavuro.Network;

/// <summary>How a message travels.</summary>
public enum Delivery : byte
{
    /// <summary>Arrives, and in the order of sending.</summary>
    Reliable,

    /// <summary>May be lost; what was overtaken by a later one is dropped, so it never arrives out of order.</summary>
    Sequenced,
}
