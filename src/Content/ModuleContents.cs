/*
 * Names by hand the modules that add templates, screens and scenes to the game; a new
 * ModuleContent takes part in Create only once it has an entry here.
 */
namespace Pavuro.Content;

/// <summary>All modules with content, in the same order as in the client.</summary>
static class ModuleContents
{
    /// <summary>
    /// Every call constructs new modules, so state kept in one of them isn't shared with the result
    /// of another call.
    /// </summary>
    internal static ModuleContent[] Create() =>
    [
        new UIContent(),
        new WorldContent(),
        new ProgressionContent(),
        new SocialContent(),
        new AccessoriesContent(),
        new ThemesContent(),
        new GameModesContent(),
        new CamerasContent(),
        new AvatarsContent(),
        new LogicContent(),
        new ItemsContent(),
        new VehiclesContent(),
        new NpcsContent(),
        new GoalsContent(),
        new InventoryContent(),
        new FlowContent(),
        new RoleScreensContent(),
        new TouchControlsContent(),
        new EditorContent(),
        new SocialScreensContent(),
        new ProgressionScreensContent(),
        new AvatarEditorContent(),
        new ThemeScreensContent(),
        new HintsContent(),
    ];
}
