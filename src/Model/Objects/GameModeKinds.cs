/*
 * Describes the objects that shape a game: spawn points, rules, goals and things to collect. The
 * item that is carried to a place is a small tree: CollectTheItem has a drop-off and a collectable
 * as parts, the drop-off holds a cube model, and the collectable holds an instance that has its
 * own cube model. Among these, only the drop-off sets an output and a logic, so links to whatever
 * the delivery achieves start there.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>Where rounds start, what is played for, and what can be won on the way.</summary>
static class GameModeKinds
{
    /// <summary>
    /// Shared by the team editor, the round's length and the two kill limits, which are all marked
    /// as unique as well. The kill limits add CanEarnGamePointsMinor to it.
    /// </summary>
    const InteractionFlags Rule = Selectable | CanRotateY | HasSettings;

    /// <summary>
    /// Limited settings list the default, the minimum and the maximum: the interval is 300, within
    /// 30 to 3600, and gameCoinAmount starts at its minimum, 250. The drop-off's Logic is a
    /// function because LogicObjectManager.Add calls it for each object and joins the new node to
    /// that object; a single shared node could not serve two drop-offs. Its DefaultInput is false
    /// and not null, since Add would otherwise skip it and DeliveryLogic would never be created.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(SpawnPoint) { Height = 0, Team = QBTeam.None, Documentation = Doc.SpawnPointBlue },
        new(SpawnPointBlue) { Height = 0, Team = QBTeam.Blue, Documentation = Doc.SpawnPointBlue },
        new(SpawnPointRed) { Height = 0, Team = QBTeam.Red, Documentation = Doc.SpawnPointRed },
        new(SpawnPointGreen) { Height = 0, Team = QBTeam.Green, Documentation = Doc.SpawnPointGreen },
        new(SpawnPointYellow) { Height = 0, Team = QBTeam.Yellow, Documentation = Doc.SpawnPointYellow },
        new(TeamEditor) { IsUnique = true, Interaction = Rule, Documentation = Doc.TeamEditor },

        // In seconds.
        new(RoundCube) { IsUnique = true, Interaction = Rule, Documentation = Doc.RoundCube, Settings = { { "interval", 300, 30, 3600 } } },
        new(WorldObjectType.KillLimit)
        {
            IsUnique = true, Interaction = Rule | CanEarnGamePointsMinor, Documentation = Doc.PlayerKillWinCondition, Settings = { { "killLimit", 5, 1, 200 } },
        },
        new(WorldObjectType.OculusKillLimit)
        {
            IsUnique = true, Interaction = Rule | CanEarnGamePointsMinor, Documentation = Doc.OculusKillWinCondition, Settings = { { "killLimit", 5, 1, 200 } },
        },
        new(Flag) { Height = 0, Interaction = Placed | CanUseGameCoins | CanUseTeam | CanEarnGamePoints, Documentation = Doc.Flag },
        new(TimeAttackFlag) { Height = 0, Interaction = Placed | CanUseTeam | CanEarnGamePoints, Documentation = Doc.TimeAttackFlag },
        new(CheckPoint) { Height = 0, Interaction = Placed | CanUseGameCoins | CanUseLevel, Documentation = Doc.Checkpoint },
        new(Goal) { Height = 0, Connectors = Input },

        new(CollectibleItem)
        {
            // From the names of the teams that have taken it.
            Interaction = Placed | CanEarnGamePointsMinor, Documentation = Doc.Star, RuntimeData = { ["takenByList"] = new DataDictionary() },
        },
        new(GamePoint) { Interaction = Placed | CanRespawn, Documentation = Doc.GamePoint },
        new(GamePointChest)
        {
            Height = 0, Interaction = Placed | HasSettings | CanRespawn, Documentation = Doc.GamePointChest, Settings = { { "gamePointAmount", 30, 2, 100 } },
        },
        new(GameCoin) { Interaction = Placed | CanUseLevel, Documentation = Doc.Coin },
        new(GameCoinChest)
        {
            Height = 1.3f, Interaction = Placed | HasSettings | CanUseLevel, Documentation = Doc.CoinChest, Settings = { { "gameCoinAmount", 250, 250, 5000 } },
        },

        // A thing to be carried to a place. What that achieves is linked to the place.
        new(CollectTheItem)
        {
            Interaction = Selectable | CanRotateY | CantAddChildren | DontPushGroupToSelectionStack, Documentation = Doc.CollectTheItem,
            Parts = [new("CollectTheItemDropOff", CollectTheItemDropOff), new("CollectTheItemCollectable", CollectTheItemCollectable)],
        },
        new(CollectTheItemDropOff)
        {
            Height = 0, Connectors = Output, DefaultInput = false, Logic = () => new DeliveryLogic(),
            Interaction = Selectable | DirectlySelectable | CanRotateY | CanEdit | HasSettings | CanResetLogic | CantAddChildren,
            Parts = [new("DropOffModel", CubeModel, new(new(-5, -4, -6), new(7, 8, 6), 10))], BlueprintSettings = { { "doOnce", false } },
            RuntimeData = { ["isActive"] = true },
        },
        new(CollectTheItemCollectable)
        {
            Interaction = Selectable | DirectlySelectable | CanRotateY | CanEdit | HasSettings | CantAddChildren,
            Parts = [new("CollectableInstance", CollectTheItemCollectableInstance)],
        },
        new(CollectTheItemCollectableInstance)
        {
            Interaction = Selectable | CanRotateY | CantAddChildren,
            Parts = [new("CollectableModel", CubeModel, new(new(-3, 0, -3), new(3, 6, 3), 5))], BlueprintSettings = { { "hasIndicator", true } },
        },
    ];
}
