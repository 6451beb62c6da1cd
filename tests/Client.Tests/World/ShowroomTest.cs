using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.World;

public class ShowroomTest
{
    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void Showroom_WithEveryKind_LoadsWithoutErrors(QBGameMode mode)
    {
        using var run = new RunningGame(options => options.SampleWorld = Showroom.Create);
        run.Join(mode: mode);
        run.Frames(50);
        Assert.Empty(run.TakeErrors());

        // Kinds that aren't in the showroom must have no class, except an old name of the blue spawn point, a second water plane, and the
        // avatars of the other game mode.
        var registry = QBGameControllerBase.WOCM;
        var others = Enum.GetValues<WorldObjectType>().Except(registry.WorldObjects.Values.Select(wo => wo.WorldObjectType)).ToArray();
        foreach (var kind in others)
            run.Add(Records.Of(RunningGame.FreeIds + (int)kind, registry.RootGroup.Id, kind));
        Assert.Empty(others.Where(kind => registry.Contains(RunningGame.FreeIds + (int)kind)).Except(
            [WorldObjectType.SpawnPoint, WorldObjectType.WaterPlanePreset, WorldObjectType.PlayModeAvatar,
                WorldObjectType.BuildModeAvatar]));
        Assert.NotEmpty(run.TakeErrors());
    }
}
