namespace Pavuro.Network;

/// <summary>The first byte of every message.</summary>
enum MessageKind : byte
{
    Operation = 1,
    Response = 2,
    Event = 3,
}
