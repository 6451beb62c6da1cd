using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Editor;

public sealed class CharacterEditorTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Parts_of_a_body_are_shaped_one_at_a_time_within_their_room()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBBody>().Any());
        var body = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBBody>().First();
        var editor = new EditorStateMachine(((Component)QBGameControllerBase.EditModeUI!).Object,
            new CEEditorStateTransitionTableUUI(Vector3.Zero));
        editor.EnterGroup(body);
        editor.Event = EditorEvent.CERoamUUI;
        editor.Update();
        foreach (var part in body.AttachedParts)
        {
            editor.SelectWO(part.Id, addToSelection: false, showVisuals: false);
            editor.Event = EditorEvent.CEEditBodyUUI;
            Assert.Same(part, editor.CubeModelingStateMachine.TargetCubeModel);
            editor.Update();
            editor.Event = EditorEvent.CERoamUUI;
            Assert.Null(editor.CubeModelingStateMachine.TargetCubeModel);
        }
        Assert.NotEmpty(body.AttachedParts);
        editor.Destroy();
        Assert.Empty(run.TakeErrors());
    }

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
}
