/*
 * Checks that objects in a group still block the camera after the group was entered and then left,
 * by playtest or by other editor actions. Each test joins a small sample world in edit mode, waits
 * for the screen's state machine, enters the group, leaves it and casts a ray at the group's
 * model. The constructor's world callback stores the group's id, which EnterGroup needs, so a
 * session must be joined first.
 */
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Editor;

public sealed class EnteredGroupTest : IDisposable
{
    static readonly Vector3 place = new(0, 30, 0);

    int group;
    readonly RunningGame run;

    public EnteredGroupTest() => run = new(options => options.SampleWorld = () =>
    {
        var world = Server.SmallIsland.Create();
        group = world.Create(WorldObjectType.Group, world.Root.Id, place).Id;
        var cube = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1);
        world.CreateModel(WorldObjectType.CubeModel, group, default, cube);
        world.CreateWithParts(ObjectKinds.Of(WorldObjectType.Blueprint, BlueprintType.Rotator), group, new(5, 0, 0), _ => cube);
        // Stands outside the group, 10 units along X, so it can be selected to leave the group and
        // is not under the ray at X = 0.
        Server.MovingPlatform.Create(world, cube, place + 10 * Vector3.UnitX, Vector3.UnitY, speed: 1);
        return world;
    });

    public void Dispose() => run.Dispose();

    [Fact]
    public void Playtest_StartedInsideGroup_CameraStopsAtItsObjects()
    {
        run.Join("One", QBGameMode.Edit);
        var screen = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() => screen.EditModeStateMachine is not null);
        var editor = screen.EditModeStateMachine!;
        // Shows that the ray hits before the group is entered, so the later check compares with a
        // known start.
        Assert.True(StopsCamera());
        EnterGroup();
        screen.EnterPlayMode();
        run.Until(() => editor.CurEvent is EditorEvent.ESWalkMode);
        Assert.True(StopsCamera());
    }

    /// <summary>Otherwise, shots and the camera went through the objects in the group, until it was entered again.</summary>
    [Fact]
    public void Group_LeftInAnyWay_ObjectsAreSolidAgain()
    {
        run.Join("One", QBGameMode.Edit);
        var screen = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() => screen.EditModeStateMachine is not null);
        var (editor, objects) = (screen.EditModeStateMachine!, QBGameControllerBase.WOCM);
        // Failures are gathered by name, so one broken way does not hide the others. All ways run
        // in the same session, each after entering the group anew.
        List<string> failed = [];
        foreach (var (way, leave) in new (string, Action)[]
        {
            ("new model", () => screen.EditorWorldObjectCreation.OnAddNewPrototype("", 1)),
            ("selection outside", () => editor.SelectWO(objects.GetWorldObjectsByType(WorldObjectType.MovingPlatformNode)[0].Id,
                addToSelection: false, showVisuals: true)),
            ("model of a rotator", () =>
            {
                objects.GetWorldObjectClient<QBGroup>(group)!.Children.OfType<QBRotator>().Single().OnEnterObject(editor);
                run.Frames(5);
                screen.MaterialsController.Close();
                run.Frames(5);
            }),
        })
        {
            EnterGroup();
            leave();
            // Every way ends with the same event, so the ray is cast after the same last step.
            editor.Event = EditorEvent.ESTerrainEdit;
            if (!StopsCamera())
                failed.Add(way);
        }
        Assert.Empty(failed);
    }

    void EnterGroup()
    {
        QBGameControllerBase.WOCM.GetWorldObjectClient(group)!.OnEnterObject(
            ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!);
        run.Frames(5);
    }

    /// <summary>
    /// The ray starts at (0, 35, 0) and points down at the group's model at (0, 30, 0), 5 units
    /// below. The rotator at X = 5 is off its path.
    /// </summary>
    static bool StopsCamera() =>
        CollisionDetection.QBHit(new(place + 5 * Vector3.UnitY, -Vector3.UnitY), out _, 5, null, (int)LayerFlags.Default);
}
