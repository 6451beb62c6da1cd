using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Which tiers of the game players have: for good, to try for a while, or to test what they build.</summary>
sealed class TierArea(Room room) : Area(room)
{
    readonly Dictionary<Player, GamePassTier> previews = [];

    /// <summary>Of builders, who have come nowhere in a game that isn't one yet.</summary>
    readonly Dictionary<Player, GamePassTier> tests = [];

    public override void Register(OperationTable operations)
    {
        operations.On<SetGamePassTier>(Right.Build, (sender, wish) =>
        {
            if (!Enum.IsDefined(wish.Tier))
                throw new Refusal($"No tier {wish.Tier}");
            tests[sender] = wish.Tier;
            previews.Remove(sender);
            Tell(sender);
        });
        operations.On<TogglePreviewTier>(Right.Present, (sender, _) =>
        {
            var own = ProgressOf(sender).GamePassTier;
            if (!previews.Remove(sender) && own < GamePassTier.Tier3)
                previews[sender] = own + 1;
            // Also where nothing has changed: he waits for it.
            Tell(sender);
        }, new(1, 20));
    }

    public override void OnLeaving(Player player)
    {
        previews.Remove(player);
        tests.Remove(player);
    }

    /// <summary>How far the player has come, as he may know it.</summary>
    public PlayerPlanetData ProgressOf(Player player)
    {
        var game = Room.Mode == QBGameMode.Play ? Room.Server.Get<ProgressStore>().Find(player.Profile, Room.Record).Game
            : new() { GamePassTier = tests.GetValueOrDefault(player) };
        game.PreviewGamePassTier = previews.GetValueOrDefault(player);
        return game;
    }

    void Tell(Player player) => player.Send(new PlayerPlanetDataChanged(ProgressOf(player)));
}
