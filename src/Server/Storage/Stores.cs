namespace Pavuro.Server;

/// <summary>Creates all stores of the file that the worlds share. Each store is in the folder of its module.</summary>
static class Stores
{
    public static Store[] Create(SharedDatabase database) =>
    [
        new ProfileStore(database),
        new SessionStore(database),
        new WorldStore(database),
        new PurchaseStore(database),
        new ProgressStore(database),
        new RewardStore(database),
        new ItemStore(database),
        new FriendStore(database),
        new AvatarStore(database),
        new AvatarOfferStore(database),
    ];
}
