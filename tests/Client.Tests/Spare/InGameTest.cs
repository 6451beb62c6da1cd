using System.Numerics;
using Pavuro.Client.Ads;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

/// <summary>What needs a running game.</summary>
public sealed class InGameTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_copy_is_shown_alone_and_fills_its_picture()
    {
        run.Join("One", QBGameMode.Edit);
        var root = SceneObject.Create("Previews");
        var copy = SceneObject.Create("Crate");
        copy.Add(new MeshFilter { Mesh = Shapes.Cube });
        copy.Add(new MeshRenderer());
        copy.Transform.LocalScale = new(4, 1, 1);
        var previewer = ObjectPreviewer.Create(32, CameraClear.Color, LayerFlags.Default, root, "Crate", copy);
        run.Frames(2);
        Assert.Equal(new(2, 0.5f, 0.5f), copy.Transform.LocalScale);
        Assert.Equal(new(0, 2.4f, -4.4f), Vector3.Round(10 * (previewer.Transform.Position - copy.Transform.Position)) / 10);
        Assert.Equal(LayerUtil.GetLayerNumber(LayerFlags.Hidden), copy.Layer);
        previewer.Object.Destroy();
        root.Destroy();
        run.Frames(1);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Between_two_steps_there_is_none_so_soon_after_the_last()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var network = new Network { Answer = RewardedAdResult.RewardNotUnlocked };
        ((AdManager)QBGameControllerBase.AdManager!).Network = network;
        var (between, steps) = (new TouristAdStateHandler(), 0);
        between.ShowAd(() => steps++);
        run.Until(() => !Windows().Any());
        network.Answer = null;
        between.ShowAd(() => steps++);
        Assert.Equal(2, steps);
        Assert.Empty(Windows());

        static IEnumerable<string> Windows() => Scenes.FindFirst<UIStack>()!.Names.Skip(2);
    }

    [Fact]
    public void While_no_frames_come_what_was_to_be_sent_leaves_and_the_session_service_hears_of_the_player()
    {
        run.Join();
        using var service = new SessionService(run.Server) { Instead = { ["ping"] = (200, "") } };
        using var background = new KeepAliveWhenInBackground(QBGameControllerBase.Game.Peer, service.Address + "ping");
        QBGameControllerBase.OperationRequests.Send(new SetFirstTimeEvent(FirstTimeEvent.PM_ViewPlayers));
        background.OnApplicationPause(true);
        Assert.True(SpinWait.SpinUntil(() => service.Count("ping") == 1 && run.AskRoom(room =>
            room.Players[0].Profile.MetaData.FirstTimeState.HasFirstTimeEventOccured(FirstTimeEvent.PM_ViewPlayers)), 10_000));
        background.OnApplicationPause(false);
    }

    [Fact]
    public void A_world_is_played_for_what_can_be_won_there()
    {
        run.Join();
        var (view, conditions) = (new Briefing(), new WinningConditionManager(new()));
        conditions.CreateWinnerCondition(place => new KillLimit(place, 5)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new TimeAttackFlagReached(place)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new TimeLimit(place)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new OculusKillLimit(place, 3)).GetBriefing(view);
        Assert.Equal(["Kill 5", "TimeAttackFlag"], view.Lines);
    }

    [Fact]
    public void Who_waits_for_a_round_comes_in_with_it()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => stack.StackReady);
        var (mode, label) = (QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode, new Label("Countdown") { Text = "" });
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        run.Until(() => mode.Value == SpawnRoleModeType.Hidden);
        label.Add(new EnterPlaySessionRoundCountDown { Text = label });
        stack.Push(label, UIPushOption.None, null, UIGroupFlags.Default);
        run.Until(() => mode.Value == SpawnRoleModeType.Playing);
        Assert.DoesNotContain("Countdown", stack.Names);
        Assert.Empty(run.TakeErrors());
    }

    sealed class Briefing : IBriefing
    {
        public List<string> Lines { get; } = [];

        public void AddBriefing(WinningConditionType type, int limit) => Lines.Add($"{type} {limit}");

        public void AddBriefing(WinningConditionType type) => Lines.Add($"{type}");
    }

    sealed class Network : IAdNetwork
    {
        /// <summary>Null for silence.</summary>
        public RewardedAdResult? Answer { get; set; }

        public bool IsReady(bool rewarded) => true;

        public void Show(bool rewarded, Action<RewardedAdResult> ended)
        {
            if (Answer is { } answer)
                ended(answer);
        }
    }
}
