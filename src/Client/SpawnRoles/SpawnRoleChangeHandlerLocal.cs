namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes the player at this machine from one role into another. Being built here.</summary>
public sealed class SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator mediator) : ISpawnRoleChangeHandler
{
    public SpawnRoleDataMediator Mediator { get; } = mediator;
}
