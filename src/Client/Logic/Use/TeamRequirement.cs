using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A thing can be used by one team alone, and has its colour. In a world with a single team nobody can.</summary>
/// <param name="tintObject">Gets the colour.</param>
public sealed class TeamRequirement(TintObject tintObject) : UseRequirement("team", (int)QBTeam.None, ShowUseOption.UsingTeam)
{
    public override UseRequirementType Type => UseRequirementType.Team;

    protected override bool IsMet => QBGameControllerBase.LocalPlayer.Team == (QBTeam)Value && QBGameControllerBase.Game.TeamManager.TeamCount != 1;

    protected override void OnChanged(int before) => tintObject.TeamTint((QBTeam)Value);
}
