/*
 * Handles the setup for each mode and the player's profile, which arrive as separate messages.
 * Play and build mode share PlayModeSetup: the areas take their data first, then the other players
 * are created, then the round starts. Avatar editing only needs the first of these steps.
 */
namespace Pavuro.Client.Session;

/// <summary>Handles the data that the server sends before the world.</summary>
public sealed partial class QBNetworkGame
{
    void RegisterSetupEvents()
    {
        messages.On<PlayModeSetup>(PlayModeSetup);
        messages.On<BuildModeSetup>(PlayModeSetup);
        messages.On<AvatarEditSetup>(AllModesSetup);
        messages.On<ProfileMetaDataSent>(OnProfile);
    }

    static void OnProfile(ProfileMetaDataSent profile)
    {
        if (!profile.IsOk)
            return;
        // Checked before the loop, so that no area receives an incomplete profile.
        if (profile is not { MetaData: not null, Highlights: not null, GameRewardsGold: not null })
            throw new ParameterException("The profile is incomplete");
        foreach (var area in QBGameControllerBase.PresentAreas)
            area.OnProfile(profile);
    }

    static void AllModesSetup(ModeSetup setup)
    {
        foreach (var area in QBGameControllerBase.PresentAreas)
            area.OnSetup(setup);
    }

    void PlayModeSetup(ModeSetup setup)
    {
        AllModesSetup(setup);
        // The players must exist before the round state changes below. If the setup has no round,
        // they have already been added when the exception is thrown.
        CreatePlayersFromUserList(setup.Players);
        if (setup is not { RoundState: { } state, RoundStart: { } start, RoundDuration: { } duration })
            throw new ParameterException("The setup has no round");
        NetworkGameStateListener.ChangeState(state, start, duration, fromSnapshot: true);
    }

    /// <summary>Adds all players who joined earlier. If one record is invalid, adds none.</summary>
    void CreatePlayersFromUserList(OrderedDictionary<int, PlayerRecord>? users)
    {
        // A missing list is only logged, and the setup goes on without other players. The local
        // player is left out because OnJoinResponse has added it.
        if (users is null)
            Log.Error("UserList is null");
        else
            QBPlayerContainer.Add(
                [.. users.Where(user => user.Key != LocalPlayer.ActorNr).Select(user => CreatePlayer(user.Key, user.Value))]);
    }

    static QBPlayer CreatePlayer(int actorNr, PlayerRecord user)
    {
        var player = new QBPlayer(actorNr, user.ProfileId, user.Region, user.BuildTarget, user.UserProfile, user.IsReady)
        {
            Level = user.Level,
            Team = user.Team,
        };
        // Level and team are already set when the areas see the player, but the player isn't in
        // QBPlayerContainer yet.
        foreach (var area in QBGameControllerBase.PresentAreas)
            area.OnPlayerFound(player, user);
        return player;
    }
}
