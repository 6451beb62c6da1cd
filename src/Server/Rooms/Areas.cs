namespace Pavuro.Server;

/// <summary>Creates the modules of a room. They run in this order: first those whose messages a client needs first.</summary>
static class Areas
{
    public static Area[] Create(Room room) =>
    [
        new PurchaseArea(room),
        new CatalogueArea(room),
        new ItemArea(room),
        new RewardArea(room),
        new PlayTimeArea(room),
        new AccountArea(room),
        new ChatArea(room),
        new FriendArea(room),
        new ModerationArea(room),
        new TeamArea(room),
        new HighScoreArea(room),
        new EarningsArea(room),
        new BoosterArea(room),
        new TierArea(room),
        new ThemeArea(room),
        new RoleArea(room),
        new AvatarArea(room),
        new WorkshopArea(room),
        new AvatarShopArea(room),
        new WearArea(room),
        new FigureArea(room),
        new RoundArea(room),
        new GoalArea(room),
        new LogicArea(room),
        new TriggerArea(room),
        new EffectArea(room),
        new PickupArea(room),
        new DeliveryArea(room),
        new HitArea(room),
        new SeatArea(room),
        new WreckArea(room),
        new PaceArea(room),
        new HealthArea(room),
        new WorkplaceArea(room),
        new ObjectArea(room),
        new TreeArea(room),
        new CubeArea(room),
        new LinkArea(room),
        new DeathArea(room),
        new PictureArea(room),
        new PublishArea(room),
        // Last, so that the others are notified of a new player when it is complete, and of a leaving player after all its objects are
        // removed.
        new PlayerArea(room),
    ];
}
