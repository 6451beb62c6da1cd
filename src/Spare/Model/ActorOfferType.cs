namespace Pavuro.Spare;

/// <summary>What a player may have on offer.</summary>
public enum ActorOfferType : byte
{
    Unavailable = 0,
    Avatar = 2,
}
