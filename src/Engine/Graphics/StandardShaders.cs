/*
 * Supplies the sources and states of the engine's own shaders. Each table row combines an embedded
 * GLSL file with words that become defines, so several shaders can share one file. The static
 * constructor of Shader calls Register, which passes each row to the callback, so these names have
 * their sources before Find can return one.
 */
namespace Pavuro.Engine;

/// <summary>
/// The built-in shaders. All support <c>_MainTex</c> (with <c>_MainTex_ST</c>), <c>_Color</c>, <c>_TintColor</c> and the mesh's own colors.
/// Lit ones also support <c>_EmissionColor</c>.
/// </summary>
static class StandardShaders
{
    /// <summary>
    /// Must stay above the table, because static fields are initialized in textual order and some
    /// rows copy this state.
    /// </summary>
    static readonly ShaderState throughWalls = ShaderState.Fade with { DepthTest = false };

    static readonly (string Name, string File, string Words, ShaderState State)[] table =
    [
        ("Lit", "Standard", "LIT", ShaderState.Solid),
        ("LitTwoSided", "Standard", "LIT", ShaderState.Solid with { OneSided = false }),
        ("LitCutout", "Standard", "LIT CUTOUT", ShaderState.Solid with { OneSided = false, Cutout = true }),
        ("LitFade", "Standard", "LIT", ShaderState.Fade),
        ("Unlit", "Standard", "", ShaderState.Solid),
        ("UnlitFade", "Standard", "", ShaderState.Fade),
        ("UnlitThroughWalls", "Standard", "", throughWalls),
        ("Particle", "Standard", "", ShaderState.Fade with { OneSided = false }),
        ("ParticleThroughWalls", "Standard", "", throughWalls with { OneSided = false }),
        ("LitParticle", "Standard", "LIT", ShaderState.Fade with { OneSided = false }),
        ("Glow", "Standard", "GLOW", ShaderState.Glow with { OneSided = false }),
        ("GlowThroughWalls", "Standard", "GLOW", ShaderState.Glow with { OneSided = false, DepthTest = false }),
        ("Sky", "Sky", "", new() { DepthWrite = false, OneSided = false }),
        ("Interface", "Interface", "", ShaderState.Fade with { DepthTest = false, OneSided = false }),
        ("Missing", "Missing", "", ShaderState.Solid with { OneSided = false }),
    ];

    internal static string Common { get; } = Read("Common");

    internal static void Register(Action<string, string, ShaderState> register)
    {
        foreach (var (name, file, words, state) in table)
        {
            // "LIT CUTOUT" becomes two lines, and an empty text adds none. Shader.Register
            // searches for "#define LIT" with its line break to detect lit shaders, so both must
            // keep the same format.
            string defines = string.Concat(words.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => $"#define {word}\n"));
            register(name, defines + Read(file), state);
        }
    }

    static string Read(string file)
    {
        // The resource name is only the file name, such as "Standard.glsl", without a namespace.
        // If it doesn't exist, the StreamReader constructor throws.
        using var reader = new StreamReader(typeof(StandardShaders).Assembly.GetManifestResourceStream(file + ".glsl")!);
        return reader.ReadToEnd();
    }
}
