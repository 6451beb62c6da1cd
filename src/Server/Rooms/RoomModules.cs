namespace Pavuro.Server;

/// <summary>Creates the modules of a room. They run in this order: first those whose messages a client needs first.</summary>
static class RoomModules
{
    public static RoomModule[] Create(Room room) =>
    [
        new PurchaseModule(room),
        new CatalogModule(room),
        new BuilderInventoryModule(room),
        new RewardModule(room),
        new PlayTimeModule(room),
        new AccountModule(room),
        new ChatModule(room),
        new FriendModule(room),
        new ModerationModule(room),
        new TeamModule(room),
        new HighScoreModule(room),
        new EarningsModule(room),
        new BoosterModule(room),
        new TierModule(room),
        new ThemeModule(room),
        new RoleModule(room),
        new AvatarModule(room),
        new AvatarEditorModule(room),
        new AvatarShopModule(room),
        new AccessoryModule(room),
        new PlayerAvatarModule(room),
        new RoundModule(room),
        new GoalModule(room),
        new RunModule(room),
        new LogicModule(room),
        new TriggerModule(room),
        new EffectModule(room),
        new PickupModule(room),
        new DeliveryModule(room),
        new HitModule(room),
        new SeatModule(room),
        new VehicleHealthModule(room),
        new SpeedModule(room),
        new RespawnModule(room),
        new MovementCheckModule(room),
        new HealthModule(room),
        new EditLockModule(room),
        new ObjectModule(room),
        new ObjectTreeModule(room),
        new CubeModule(room),
        new LinkModule(room),
        new DeathModule(room),
        new ImageUploadModule(room),
        new PublishModule(room),
        // Last, so that the others are notified of a new player when it is complete, and of a leaving player after all its objects are
        // removed.
        new PlayerModule(room),
    ];
}
