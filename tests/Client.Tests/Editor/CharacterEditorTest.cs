/*
 * Checks that the character editor hands body parts to the cube modeling machine one at a time and
 * takes each away on return to roaming. The test joins a running game in edit mode, waits for a
 * body, then drives its own EditorStateMachine through select, edit and roam for each part. Errors
 * collected by the game fail it at the end.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Editor;

public sealed class CharacterEditorTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void BodyParts_Selected_AreEditedOneAtATime()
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
            // Checked before Update, because setting Event alone must already set the target.
            Assert.Same(part, editor.CubeModelingStateMachine.TargetCubeModel);
            editor.Update();
            editor.Event = EditorEvent.CERoamUUI;
            Assert.Null(editor.CubeModelingStateMachine.TargetCubeModel);
        }
        // With no parts the loop above would pass without checking anything.
        Assert.NotEmpty(body.AttachedParts);
        editor.Destroy();
        Assert.Empty(run.TakeErrors());
    }
}
