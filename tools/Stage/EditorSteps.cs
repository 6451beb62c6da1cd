using System.Collections;
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for building with clicks and keys, as builders do.</summary>
static class EditorSteps
{
    internal static void Register()
    {
        var place = StageSteps.Find("point")!;
        StageSteps.Register("point", (script, words) => words.Word(1) == "at" ? PointAt(words) : place(script, words));
        // A new object is attached to the pointer.
        StageSteps.Conditions["inserting"] = () => Editor.CurEvent == EditorEvent.ESInsert;
        // The selection is in a new group now, and the group is selected. Until then the editor ignores clicks.
        StageSteps.Conditions["grouped"] = () => Editor.CurEvent != EditorEvent.ESWaitForGroup
            && Editor.Selection.SelectedWOs.Select(wo => wo.WorldObjectType).SequenceEqual([WorldObjectType.Group]);
        StageSteps.Values["selection"] = () => string.Join(", ", Editor.Selection.SelectedWOs.Select(NameOf));
        StageSteps.Values["tool"] = () => Editor.CubeModelingStateMachine.TargetCubeModel is { } model
            ? $"{Editor.CubeModelingStateMachine.CurrentTool} on {NameOf(model)}" : $"{Editor.CurEvent}";
        StageSteps.Values["under"] = () => EditModeObjectPicker.Pick(out var hit)
            ? $"{NameOf(QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId)!)} {hit.Distance:0.0}"
            : "nothing";
        StageSteps.Values["picked"] = () =>
            Editor.CubeModelingStateMachine.SelectedCube is { } cube ? $"{cube.ILocalPos} {cube.PickedFace} {cube.PickedEdge}" : "nothing";
    }

    static EditorStateMachine Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNull()?.EditModeStateMachine
        ?? throw new StageException("the player isn't in edit mode.");

    // point at "Lever": moves the pointer to the nearest visible object of that type, or with that id. "input", "output" or "object" behind
    // it means its connector.
    static IEnumerator PointAt(List<string> words)
    {
        string name = words.Word(2);
        var camera = MainCameraManager.Instance.MainCamera;
        // Avatars are models, too.
        var all = QBGameControllerBase.WOCM.WorldObjects.Values.Where(
            wo => wo.GroupId != -1 && QBGameControllerBase.WOCM.GetWorldObjectClientRoot(wo.Id)
                ?.HasInteractionFlag(InteractionFlags.Selectable) == true).ToList();
        var meant = all.FindAll(wo => NameOf(wo) == name || $"{wo.Id}" == name);
        var seen = (meant.Count > 0 ? meant : all.FindAll(wo => NameOf(wo).Contains(name, StringComparison.OrdinalIgnoreCase)))
            .Select(wo => camera.WorldToScreen(words.Last() switch
            {
                "output" => wo.GetOutputConnectorPos(),
                "input" => wo.GetInputConnectorPos(),
                "object" => wo.GetObjectConnectorPos(),
                _ => MiddleOf(wo),
            })).Where(point => point.Z > 0 && point.X > 0 && point.Y > 0 && point.X < Screen.Width && point.Y < Screen.Height)
            .OrderBy(point => point.Z).ToList();
        if (seen.Count == 0)
            throw new StageException($"no \"{name}\" is visible.");
        StageSteps.Hands.Point(new(seen[0].X, seen[0].Y));
        yield return null;
    }

    static Vector3 MiddleOf(QBWorldObjectClient wo) =>
        wo is QBCubeModelBase model ? model.GetWorldBounds().Center : wo.Collider.OrNull()?.Bounds.Center ?? wo.WorldPivot;

    static string NameOf(QBWorldObjectClient wo) => $"{wo.WorldObjectType}";
}
