/*
 * Takes one point light through a sequence in a running game: creation from data, two input links,
 * signals sent by hand, a hidden halo, and removal of the links. Shown reads whether the light and
 * the halo's plane are enabled. The steps build on the state left by the ones before, so their
 * order matters.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Tests.Session;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Logic;

public sealed class PointLightTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_lamp_is_on_unless_its_links_say_otherwise()
    {
        run.Join();
        var lamp = run.Add<QBPointLight>(RunningGame.FreeIds, WorldObjectType.PointLight,
            data: new() { { "color", new[] { 1f, 0.5f, 0 } }, { "intensity", 2f }, { "range", 0.5f }, { "halo", 3 }, { "hide", false } });
        var parts = (QBPointLightObject)lamp.Component!;
        lamp.Initialize();
        Assert.Equal((true, true), Shown());
        // A halo of 3 becomes a plane scale of 0.03, while the range is taken over unchanged.
        Assert.Equal((0.5f, 0.03f), (parts.PointLight.Range, parts.PointLightPlaneTransform.LocalScale.X));

        // Two links: one signal is not enough to judge, and one hot one is enough to burn.
        var links = new[] { new Link(1, 5, lamp.Id, false), new Link(2, 6, lamp.Id, false) };
        Array.ForEach(links, lamp.AddInputLink);
        var input = lamp.InputSignalReceiver;
        input.UpdateSignal(false);
        Assert.True(input.CurrentlyIsHot);
        input.UpdateSignal(false);
        Assert.Equal((false, false), Shown());
        input.UpdateSignal(true);
        input.UpdateSignal(false);
        Assert.Equal((true, true), Shown());

        // The halo can be hidden, the light stays.
        lamp.PartialUpdateWOData(new() { { "hide", true } });
        Assert.Equal((true, false), Shown());
        // Two cold signals switch the lamp off first. Otherwise it would still be lit, and the
        // wait below could not show that losing the links lights it again.
        input.UpdateSignal(false);
        input.UpdateSignal(false);
        Array.ForEach(links, link => lamp.RemoveInputLink(link));
        Assert.Equal((false, false), Shown());
        // Removing the links doesn't light the lamp at once, so the game has to run on.
        run.Until(() => parts.PointLight.Enabled);
        Assert.Empty(run.TakeErrors());

        (bool, bool) Shown() => (parts.PointLight.Enabled, parts.PointLightPlaneMesh.Enabled);
    }
}
