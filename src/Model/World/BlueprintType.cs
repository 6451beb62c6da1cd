namespace Pavuro.Model;

/// <summary>What a blueprint is in the client: the value "ClientSideType" of its "BlueprintData".</summary>
public enum BlueprintType : byte
{
    None = 0,
    Movable = 7,
    Body = 8,
    Teleporter = 9,
    SentryGun = 10,
    MovingPlatform = 11,
    MovingPlatformGroup = 12,
    Rotator = 13,
    Ghost = 14,
}
