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

    internal EditModeScreens() : this(new())
    {
    }

    EditModeScreens(DesktopEditModeController controller) : base("EditMode", controller)
    {
        (var ground, ThingTools, WorldTools) = EditScreens.TerrainTools();
        var materials = new MaterialsControllerEditMode { ToolsTemplate = ground, ModelToolsTemplate = EditScreens.ModelTools() };
        MaterialScreens.AddTo(materials);
        (controller.EditorWorldObjectCreation, controller.MaterialsController) = (new(), materials);
        (controller.ContextMenuController, controller.GizmoController) =
            (new() { ContextMenuTemplate = EditScreens.Menu(), DeleteQuestionTemplate = EditScreens.DeleteQuestion() },
                new() { GizmoMenuTemplate = EditScreens.Handles() });
        // Their windows are no wider: on narrow screens all of it is larger than elsewhere.
        Root.Get<Canvas>()!.ReferenceResolution = new(1440, 1080);
        Add(new ShortcutManager());
        Add(controller.EditorWorldObjectCreation);
        Add(materials);
        Add(controller.ContextMenuController);
        Add(controller.GizmoController);
        Add(LobbyScreens.QuitQuestion());
    }

    private protected override void FillFrom(AreaContent area)
    {
        base.FillFrom(area);
        area.FillBuilding(this);
    }
}
