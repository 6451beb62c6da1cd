using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Editor;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens of building: bars with tools at the lower edge, and what opens from there and from things in the world.</summary>
sealed class EditModeScreens : ModeScreens
{
    /// <summary>Tools that bring something new, from 0, a model.</summary>
    internal Place ThingTools { get; }

    /// <summary>Tools for the world as a whole, from 0, trying it out, to 100, publishing it.</summary>
    internal Place WorldTools { get; }

    [SetsRequiredMembers]
    internal EditModeScreens() : base("EditMode")
    {
        (var ground, ThingTools, WorldTools) = EditScreens.TerrainTools();
        var materials = new MaterialsControllerEditMode { ToolsTemplate = ground, ModelToolsTemplate = EditScreens.ModelTools() };
        MaterialScreens.AddTo(materials);
        var creation = new EditorWorldObjectCreation();
        var menu = new ContextMenuController { ContextMenuTemplate = EditScreens.Menu(), DeleteQuestionTemplate = EditScreens.DeleteQuestion() };
        var gizmo = new GizmoController { GizmoMenuTemplate = EditScreens.Handles() };
        Controller = new DesktopEditModeController { EditorWorldObjectCreation = creation, MaterialsController = materials,
            ContextMenuController = menu, GizmoController = gizmo };
        // Their windows are no wider: on narrow screens all of it is larger than elsewhere.
        Root.Get<Canvas>()!.ReferenceResolution = new(1440, 1080);
        Add(new ShortcutManager());
        Add(creation);
        Add(materials);
        Add(menu);
        Add(gizmo);
        Add(LobbyScreens.QuitQuestion());
    }

    private protected override void FillFrom(AreaContent area)
    {
        base.FillFrom(area);
        area.FillBuilding(this);
    }
}
