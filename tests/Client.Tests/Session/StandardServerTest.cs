/*
 * Checks how the client copes when the server leaves out information or gives no answer. The
 * constructor turns the extensions off and supplies a world whose lights are nested too deeply to
 * be grouped. The tests then look at the fallback on the client: the day starts with the round, a
 * refused removal is undone, and the editor gives up waiting after a while.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>The client with a server that only supports the standard protocol.</summary>
public sealed class StandardServerTest : IDisposable
{
    readonly RunningGame run;

    /// <summary>Two lights in so many nested groups that they can't be grouped again.</summary>
    readonly int[] lights = new int[2];

    public StandardServerTest() => run = new(options =>
    {
        options.UsesExtensions = false;
        options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            int group = world.Root.Id;
            for (int depth = 1; depth < ObjectTreeModule.MaxGroupsWithin; depth++)
                group = world.Create(WorldObjectType.Group, group, default).Id;
            // The ids exist only after the server has created the world, so a test has to join
            // before it reads them.
            for (int i = 0; i < lights.Length; i++)
                lights[i] = world.Create(WorldObjectType.PointLight, group, new(0, 10, i)).Id;
            return world;
        };
    });

    public void Dispose() => run.Dispose();

    [Fact]
    public void Day_ServerDoesNotSendItsStart_StartsWithTheRound()
    {
        run.Join();
        // The setup has no start of the day, only a round that began 60 s ago. The day must
        // therefore be 60 s old, with up to 5 s allowed for the test itself.
        new ThemesModule().OnSetup(new PlayModeSetup
        {
            RoundState = QBGameStateType.Round, RoundStart = QBNetworkGame.ServerTimeInMilliSeconds - 60_000,
        });
        Assert.InRange(WorldDay.Present.Seconds, 60, 65);
    }

    /// <summary>The last spawn point can't be deleted.</summary>
    [Fact]
    public void Removals_ServerRejectsOne_OnlyThatObjectReappears()
    {
        run.Join(mode: QBGameMode.Edit);
        var registry = QBGameControllerBase.WOCM;
        var (blue, red) = (Find(WorldObjectType.SpawnPointBlue), Find(WorldObjectType.SpawnPointRed));
        foreach (var spawnPoint in (QBWorldObjectClient[])[blue, red])
        {
            string error = "";
            Assert.True(spawnPoint.Delete(registry, ref error));
            Assert.False(spawnPoint.SceneObject.ActiveSelf);
        }
        // Both objects are only hidden so far. The server's answers decide: the blue one leaves
        // the registry, and the red one is shown again.
        run.Settle();
        Assert.False(registry.Contains(blue.Id));
        Assert.True(red.SceneObject.ActiveSelf);

        QBWorldObjectClient Find(WorldObjectType type) => registry.WorldObjects.Values.Single(wo => wo.WorldObjectType == type);
    }

    [Fact]
    public void NewModelAndGroup_ServerRejectsThemWithoutResponse_EditorStopsWaiting()
    {
        // The player hasn't bought the material.
        const byte Bouncy = 54;
        run.Join(mode: QBGameMode.Edit);
        var screen = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() => screen.EditModeStateMachine is not null);
        var editor = screen.EditModeStateMachine!;
        editor.CubeModelingStateMachine.CurrentMaterialId = Bouncy;
        screen.EditorWorldObjectCreation.OnAddNewPrototype("", 1);
        // After this the server has dealt with the request, yet the editor is still waiting. So
        // only its own time limit can end the wait below.
        run.Settle();
        Assert.Equal(EditorEvent.ESWaitForSelect, editor.CurEvent);
        run.Until(() => editor.CurEvent == EditorEvent.ESTerrainEdit, seconds: 20);

        foreach (int light in lights)
            editor.SelectWO(light, addToSelection: true, showVisuals: false);
        editor.PushState(EditorEvent.ESWaitForGroup);
        // Settle covers just the requests sent before its own, so the new state first gets two
        // frames to send the one for the group.
        run.Frames(2);
        run.Settle();
        Assert.Equal(EditorEvent.ESWaitForGroup, editor.CurEvent);
        run.Until(() => editor.CurEvent != EditorEvent.ESWaitForGroup, seconds: 20);
    }
}
