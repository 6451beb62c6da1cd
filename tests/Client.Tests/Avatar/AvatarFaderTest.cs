/*
 * Fades one of two copies of the local avatar and checks that the other's materials stay
 * untouched.
 */
using Pavuro.Client.Avatar;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Avatar;

public sealed class AvatarFaderTest
{
    [Fact]
    public void Only_his_own_figure_dissolves_and_comes_back_as_it_was()
    {
        var (near, other) = (AvatarTemplates.Local().Copy(), AvatarTemplates.Local().Copy());
        var fader = near.Get<AvatarFader>()!;
        var (body, before) = (Materials(near), Materials(other));

        fader.SetTransparency(0.5f);
        // This call starts from a figure that is already faded. The expected shader is still the
        // one FadeShaders holds for the shader from before the first call.
        fader.SetTransparency(0.3f);
        Assert.All(Materials(near), material => Assert.Equal((fader.FadeShaders[body[0].Shader], 0.3f), (material.Shader, material.Color.A)));
        Assert.Equal(before, Materials(other));
        Assert.All(before, material => Assert.Equal(1, material.Color.A));

        fader.SetTransparency(1);
        Assert.Equal(body, Materials(near));
        near.Destroy();
        other.Destroy();
        // An empty frame lets the destruction finish.
        Loop.Frame(0);
    }

    static List<Material> Materials(SceneObject figure) => [.. figure.GetAllBelow<Renderer>().Select(renderer => renderer.SharedMaterial!)];
}
