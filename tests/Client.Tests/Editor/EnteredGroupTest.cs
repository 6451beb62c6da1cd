using System.Numerics;
using Pavuro.Client.Editor;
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
        world.CreateModel(WorldObjectType.CubeModel, group, default,
            world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1));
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
        Assert.True(StopsCamera());
        QBGameControllerBase.WOCM.GetWorldObjectClient(group)!.OnEnterObject(editor);
        run.Frames(5);
        screen.EnterPlayMode();
        run.Until(() => editor.CurEvent is EditorEvent.ESWalkMode);
        Assert.True(StopsCamera());

        static bool StopsCamera() =>
            CollisionDetection.QBHit(new(place + 5 * Vector3.UnitY, -Vector3.UnitY), out _, 5, null, (int)LayerFlags.Default);
    }
}
