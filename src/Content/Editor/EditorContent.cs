/*
 * Connects the editor with the rest of the game: it fills the template pool, adds the sounds of
 * building, and completes the screens of edit mode.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class EditorContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => EditorTemplates.Fill(pool);

    internal override void FillGame(SceneObject root, List<SceneObject> others) =>
        root.Children.Add(new SceneObject("BuildSounds") { Components = { SoundTemplates.Build() } });

    internal override void FillBuilding(EditModeScreens screens)
    {
        SettingsScreens.AddTo(screens);
        // The tool for deleting in EditScreens looks for this controller above itself.
        screens.Add(new DeleteWoidController { PickHelperTemplate = EditScreens.Picker() });
        screens.Add(new SpawnRoleAvatarSelectionDataController());
    }

    internal override IEnumerable<Sample> Samples => [.. EditScreens.Samples, .. SettingsScreens.Samples];
}
