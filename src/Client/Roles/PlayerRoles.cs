using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>The avatars of a player, and which of them is active.</summary>
public static class PlayerRoles
{
    sealed class Body
    {
        public int Id = -1;
    }

    extension(QBPlayer player)
    {
        /// <summary>Available once the server has sent the player's classes.</summary>
        public SpawnRolesManager SpawnRolesManager => player.Require<SpawnRolesManager>();

        /// <summary>Id of the player's active avatar.</summary>
        public int WoId => player.SpawnRolesManager.SpawnRoleId;

        public void SetupSpawnRoleManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles) =>
            player.Set(new SpawnRolesManager(changeHandler, roles));

        /// <summary>Call this when one of the player's avatars has been created in the world.</summary>
        public void NotifyAvatarCreated(int avatarId) => player.SpawnRolesManager.OnAvatarCreated(avatarId);
    }

    extension(QBLocalPlayerBuilder builder)
    {
        /// <summary>Sets the class for playtests, and gives the builder the tier that it requires.</summary>
        public void TryOutAs(int spawnRole, GamePassTier tier)
        {
            builder.EnterPlayStateData = builder.EnterPlayStateData with { SelectedSpawnRoleCreator = spawnRole };
            if ((GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier0) < tier)
                QBGameControllerBase.OperationRequests.SetTier(tier);
        }
    }

    extension(QBLocalPlayer player)
    {
        /// <summary>The player's state, independent of the active class.</summary>
        public SpawnRoleDataMediator SpawnRoleDataMediator => player.Get<SpawnRoleDataMediator>();

        /// <summary>Whether the player is in the world, and not dead.</summary>
        public bool IsAlive => player.SpawnRoleDataMediator.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Playing);

        public bool IsDead => player.SpawnRoleDataMediator.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Dead);

        /// <summary>Whether the player is invisible, for example in the lobby or between two rounds.</summary>
        public bool IsHidden => player.SpawnRoleDataMediator.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Hidden);

        /// <summary>The body that the player has by default.</summary>
        public int DefaultBodyWoId => player.Get<Body>().Id;

        public void SetupPlayerWorldObjects(int defaultBodyWoId, SpawnRolesRuntimeData roles)
        {
            player.Get<Body>().Id = defaultBodyWoId;
            player.SetupSpawnRoleManager(new SpawnRoleChangeHandlerLocal(player.SpawnRoleDataMediator), roles);
            player.SpawnRoleDataMediator.SpawnRoleMode.OnChange += ReportFirstEntry;

            void ReportFirstEntry(SpawnRoleModeType mode)
            {
                if (mode != SpawnRoleModeType.Playing)
                    return;
                player.SpawnRoleDataMediator.SpawnRoleMode.OnChange -= ReportFirstEntry;
                QBGameControllerBase.OperationRequests.IncrementStatRequest(IncrementStatRequestType.PlayerHasEnteredWorldFirstTime, 0);
            }
        }

        /// <summary>Requests to switch to another of the player's avatars. The change follows with the server's response.</summary>
        public void SetActiveSpawnRole(int avatarId)
        {
            if (avatarId == player.WoId)
                throw new InvalidOperationException("Trying to set active spawn role to already active spawnRole");
            player.SuspendCurrentSpawnRole();
            QBGameControllerBase.OperationRequests.SetActiveSpawnRole(avatarId);
        }

        /// <summary>Requests an avatar of a class that a world object defines, and to switch to it.</summary>
        /// <param name="onRejected">Called if the server rejects it. The player keeps the current class.</param>
        public void CreateSpawnRole(int spawnerId, Action? onRejected = null)
        {
            Log.Warning(
                "If this fails then remember to un-suspend. This can happen in build mode if the avatar spawner is removed by another player.");
            player.SuspendCurrentSpawnRole();
            QBGameControllerBase.OperationRequests.CreateSpawnRole(spawnerId, answer =>
            {
                if (answer.IsDone)
                    return;
                player.UnSuspendCurrentSpawnRole();
                onRejected?.Invoke();
            });
        }

        public void SuspendCurrentSpawnRole() => player.CurrentSpawnRole?.Suspend();

        public void UnSuspendCurrentSpawnRole() => player.CurrentSpawnRole?.UnSuspend();

        ISpawnRoleLocal? CurrentSpawnRole => QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) as ISpawnRoleLocal;
    }

    extension(QBLocalPlayerBuilder builder)
    {
        public void SetToDefaultPlayModeSpawnRole() => builder.SetActiveSpawnRole(builder.DefaultSpawnRoleId);

        public void SetToBuildModeSpawnRole() => builder.SetActiveSpawnRole(builder.BuildModeSpawnRoleId);
    }

    extension(QBGameControllerBase)
    {
        public static SpawnRoleDataMediator SpawnRoleDataMediatorLocal => QBGameControllerBase.LocalPlayer.SpawnRoleDataMediator;
    }
}
