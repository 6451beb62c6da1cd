using System.Diagnostics.CodeAnalysis;
using Pavuro.Client.Editor;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The screens of edit mode: toolbars at the bottom, and the windows that open from there and from objects in the world.</summary>
sealed class EditModeScreens : ModeScreens
{
    /// <summary>Tools that create objects. The tool for new models is at 0.</summary>
    internal ScreenSlot ThingTools { get; }

    /// <summary>Tools for the whole world, from playtesting at 0 to publishing at 100.</summary>
    internal ScreenSlot WorldTools { get; }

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
        // The windows are no wider than this, so on narrow screens everything is larger than in other modes.
        Root.Get<Canvas>()!.ReferenceResolution = new(1440, 1080);
        Add(new ShortcutManager());
        Add(creation);
        Add(materials);
        Add(menu);
        Add(gizmo);
        Add(LobbyScreens.QuitQuestion());
    }

    private protected override void FillFrom(ModuleContent area)
    {
        base.FillFrom(area);
        area.FillBuilding(this);
    }
}
