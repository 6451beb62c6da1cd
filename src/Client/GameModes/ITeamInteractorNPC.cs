namespace Pavuro.Client.GameModes;

/// <summary>A creature or machine that takes a team's side by itself.</summary>
public interface ITeamInteractorNPC
{
    bool IsOnSameTeam(QBTeam team);
}
