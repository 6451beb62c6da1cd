namespace Pavuro.Model;

/// <summary>What a batch of game data belongs to.</summary>
public enum QueryType : byte
{
    GameWorld = 0,
    Item = 1,
    AddToGameWorld = 2,
    AccessoryUserData = 3,
    Bodies = 4,
}
