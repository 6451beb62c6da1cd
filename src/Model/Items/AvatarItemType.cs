namespace Pavuro.Model;

/// <summary>What an avatar can hold. The numbers left out are reserved.</summary>
public enum AvatarItemType
{
    LaserPointer = 0,
    CenterGun = 1,
    ImpulseGun = 2,
    Health = 3,
    Bazooka = 4,
    Hand = 5,
    RailGun = 6,
    Mutant = 7,
    Sword = 8,
    Shotgun = 9,
    Flamethrower = 10,
    CubeGun = 11,
    SixShooter = 12,
    DoubleSixShooter = 13,
    NinjaRun = 14,
    ThrowingStar = 45,
    MultiThrowingStar = 46,
    MouseGun = 60,
    CollectTheItemCollectable = 61,
    GrowthGun = 62,
    MousePack = 63,
    GrowthPack = 64,
    SlapGun = 65,
    HealRay = 70,
}

/// <summary>Whether a pickup is there to be taken.</summary>
public enum PickupItemState
{
    Listening = 0,
    Pickup = 1,
    /// <summary>Taken, and on its way back.</summary>
    Counting = 2,
}
