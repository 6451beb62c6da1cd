using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Goals;

public sealed class StarTest : IDisposable
{
    static readonly Vector3 place = new(0, 7, 12);

    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        // There are two teams.
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place);
        world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place + 10 * Vector3.UnitX);
        return world;
    });

    public void Dispose() => run.Dispose();

    /// <summary>In worlds with teams, it stayed gray.</summary>
    [Fact]
    public void Star_NextPlaytest_CanBeTakenAgain()
    {
        run.Join(mode: QBGameMode.Edit);
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        for (int playtest = 1; playtest <= 2; playtest++)
        {
            run.Until(() =>
            {
                editor.EnterPlayMode();
                return editor.IsInPlayInEditMode;
            });
            run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
            run.Until(() => WinningConditionControl.GetScore(GameStatCounterType.Collectible) == 0);
            QBGameControllerBase.LocalPlayer.PlayAvatar!.SetTransform(place - Vector3.UnitY, Quaternion.Identity);
            run.Until(() => WinningConditionControl.GetScore(GameStatCounterType.Collectible) == 1, seconds: 10);
            run.Until(() =>
            {
                Scenes.FindFirst<LeavePlayModeButton>()?.Execute();
                run.Frames(5);
                return !editor.IsInPlayInEditMode;
            });
        }
        Assert.Empty(run.TakeErrors());
    }
}
