/*
 * Checks that fading one avatar leaves others with the same material alone. Two copies of a
 * template share one material, and only the first is faded, extended by a part and made solid
 * again. Its materials are compared with the shared instance after each step.
 */
using Pavuro.Client.Avatars;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Avatars;

public sealed class AvatarFaderTest
{
    [Fact]
    public void AvatarFader_SharedMaterial_OnlyFadesItsOwnAvatar()
    {
        var (solid, faded) = (Shader.Find("Lit"), Shader.Find("LitFade"));
        var material = new Material(solid);
        var template = new SceneObject("Avatar")
        {
            Components = { new AvatarFader { FadeShaders = { [solid] = faded } } },
            Children = { new SceneObject("Head") { Components = { new MeshRenderer { SharedMaterial = material } } },
                new SceneObject("Body") { Components = { new MeshRenderer { SharedMaterial = material } } } },
        };
        var (near, other) = (template.Copy(), template.Copy());
        var fader = near.Get<AvatarFader>()!;

        fader.SetTransparency(0.5f);
        // The second call meets parts that are already faded. It must change their transparency
        // and still remember the original material.
        fader.SetTransparency(0.3f);
        Assert.All(Materials(near), shown => Assert.Equal((faded, 0.3f), (shown.Shader, shown.Color.A)));
        Assert.Equal([material, material], Materials(other));
        Assert.Equal((solid, 1), (material.Shader, material.Color.A));

        // Objects added meanwhile fade too.
        new SceneObject("Sword") { Components = { new MeshRenderer { SharedMaterial = material } } }.Copy(near);
        // The sword arrives with the shared material and takes on the current 0.3 without another
        // call of SetTransparency.
        fader.OnPartsChanged();
        Assert.All(Materials(near), shown => Assert.Equal((faded, 0.3f), (shown.Shader, shown.Color.A)));

        // Full opacity puts back the shared material itself, not an equal copy, and does so for
        // the sword too.
        fader.SetTransparency(1);
        Assert.Equal([material, material, material], Materials(near));
        near.Destroy();
        other.Destroy();
        Loop.Frame(0);
    }

    static List<Material> Materials(SceneObject avatar) => [.. avatar.GetAllBelow<Renderer>().Select(renderer => renderer.SharedMaterial!)];
}
