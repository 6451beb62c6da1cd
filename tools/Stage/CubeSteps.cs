using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps that build with cubes, faster and in more places at the same time than any builder.</summary>
static class CubeSteps
{
    const int Models = 12;

    internal static void Register()
    {
        StageSteps.Register("build", Build);
        // Equal on two clients if all cubes are, whichever players are there.
        StageSteps.Values["cubes"] = () =>
        {
            var shown = StandingModels().ToList();
            return $"{shown.Sum(model => model.CubeCount)}, {WorldSteps.Digest(string.Concat(shown.Select(Describe)))}";
        };
    }

    /// <summary>All cube models except those of avatars.</summary>
    static IEnumerable<QBCubeModelBase> StandingModels()
    {
        var objects = QBGameControllerBase.WOCM.WorldObjects.Values;
        var avatars = objects.Where(wo => wo is QBAvatar or QBBuildModeAvatar).ToArray();
        return objects.OfType<QBCubeModelBase>().Where(model => !avatars.Any(avatar => QBGroup.IsDescendant(avatar.Id, model.Id)))
            .OrderBy(model => model.Id);
    }

    // build 5: changes cubes for this many seconds. Many of the models in the world look alike and share their cubes.
    static IEnumerator Build(StageScript script, List<string> words)
    {
        var random = new Random();
        var models = StandingModels().OfType<QBCubeModelInstance>().Take(Models).ToArray();
        byte[] materials = [.. Enumerable.Range(0, 50).Select(id => (byte)id)
            .Where(id => QBMaterialRepository.Current.GetMaterial(id).IsUnlocked)];
        for (double start = Time.Real; Time.Real - start < words.Number(1);)
        {
            var model = models[random.Next(models.Length)];
            var cell = new IntVector(random.Next(3), random.Next(3), random.Next(3));
            byte material = materials[random.Next(materials.Length)];
            switch (random.Next(5))
            {
                case 0:
                    model.RemoveCube(cell);
                    break;
                case 1:
                    model.ReplaceCube(cell, material);
                    break;
                case 2 when model.GetCube(cell) is { } cube:
                    Cube.SetFace(cube, Face.Top,
                        [new(-0.5f, 0, -0.5f), new(0.5f, 0, -0.5f), new(0.5f, 0.25f, 0.5f), new(-0.5f, 0.25f, 0.5f)]);
                    model.CornersChangedDone(cell, cube);
                    break;
                default:
                    model.AddCube(cell, new Cube(new CubeCell(material)));
                    break;
            }
            model.HandleDelta();
            yield return null;
        }
    }

    static string Describe(QBCubeModelBase model) => $"{model.Id}:" + CubesOf(model);

    /// <summary>Equal for models with the same cubes.</summary>
    internal static string CubesOf(QBCubeModelBase model) => string.Concat(
        from chunk in model.PrototypeCubeModel.Chunks.Values
        from cell in Cells(chunk)
        orderby cell.Place.X, cell.Place.Y, cell.Place.Z
        select $"{cell.Place}{cell.Cube.Corners:x}{cell.Cube.Materials:x}");

    static IEnumerable<(IntVector Place, CubeCell Cube)> Cells(CubeModelChunk chunk)
    {
        foreach (var (x, y, z) in chunk.Cells)
            yield return (chunk.FirstCell + new IntVector(x, y, z), chunk.Cells[x, y, z]);
    }
}
