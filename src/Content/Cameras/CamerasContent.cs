/*
 * Adds the main camera to the game's list of other objects, and supplies the feedback samples and
 * the camera test scene.
 */
namespace Pavuro.Content;

sealed class CamerasContent : ModuleContent
{
    internal override void FillGame(SceneObject root, List<SceneObject> others) => others.Add(CameraTemplates.MainCamera());

    internal override IEnumerable<Sample> Samples => FeedbackScreens.Samples;

    internal override IEnumerable<TestScene> Scenes => [new("Cameras", CamerasScene.Build)];
}
