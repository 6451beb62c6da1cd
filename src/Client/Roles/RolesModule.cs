/*
 * Routes incoming messages about classes to the players and world objects they concern. Each
 * player needs a SpawnRolesManager first: the local one gets it in OnSetup, others through
 * OnPlayerFound or SpawnRolesSent. Only then can SpawnRoleActivated switch that player's avatar.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>Handles the classes that players can have in a world.</summary>
public sealed class RolesModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<SpawnRoleActivated>(role =>
            Game.QBPlayerContainer[role.Actor].SpawnRolesManager.ActivateSpawnRole(role.Avatar, role.Position, role.Rotation));
        messages.On<SpawnRolesSent>(roles =>
            Game.QBPlayerContainer.GetPlayerUnsafe(roles.Actor).SetupSpawnRoleManager(new SpawnRoleChangeHandlerRemote(), roles.Roles));
        messages.On<SpawnRoleBodySet>(change => OnSetSpawnRoleBody(change.Bodies));
        // A result that arrives while nobody listens is dropped.
        messages.OnQuery(QueryType.Bodies,
            (data, instigator) => Game.ReceivedAvatarBodiesFromQuery.All?.Invoke(this, new(data, instigator)));
    }

    public override void OnSetup(ModeSetup setup)
    {
        Log.Info($"Spawn roles: {setup.Roles}");
        // Also subscribes a one-time report of the first entry into play, so a second call before
        // that entry would report it twice.
        Game.LocalPlayer.SetupPlayerWorldObjects(setup.Body, setup.Roles);
        Game.LocalPlayer.SpawnRolesMetaData = setup.RoleDefaults;
    }

    public override void OnPlayerFound(QBPlayer player, PlayerRecord record) =>
        player.SetupSpawnRoleManager(new SpawnRoleChangeHandlerRemote(), record.Roles);

    static void OnSetSpawnRoleBody(SpawnRoleBodySwitchData bodies)
    {
        // Both old bodies go first, because UpdateAvatarBody expects them to be removed already.
        Game.World.OnUnregisterWorldObject(bodies.deletedProtoBodyWoId);
        Game.World.OnUnregisterWorldObject(bodies.deletedBodyWoId);
        // A missing object fails this test too, and is only logged.
        if (Game.WorldObjectClientManager.GetWorldObjectClient(bodies.spawnRoleCreatorWoId) is ISpawnRoleCreator creator)
            creator.UpdateAvatarBody(bodies);
        else
            Log.Error($"World object {bodies.spawnRoleCreatorWoId} doesn't define a class");
    }
}
