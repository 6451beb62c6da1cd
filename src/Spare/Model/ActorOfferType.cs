namespace Pavuro.Spare;

/// <summary>The offers that a player may have.</summary>
public enum ActorOfferType : byte
{
    Unavailable = 0,
    Avatar = 2,
}
