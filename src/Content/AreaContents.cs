namespace Pavuro.Content;

/// <summary>The areas of the game that players see or hear something of, in the same order as in the client.</summary>
static class AreaContents
{
    internal static AreaContent[] Create() =>
    [
        new WorldContent(),
        new UIContent(),
        new SocialContent(),
        new ThemesContent(),
        new GameModesContent(),
        new CamerasContent(),
        new AvatarContent(),
        new LogicContent(),
        new ItemsContent(),
        new VehiclesContent(),
        new NpcsContent(),
        new InventoryContent(),
        new EditorContent(),
        new FlowContent(),
    ];
}
