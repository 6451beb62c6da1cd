using System.Numerics;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A compiled shader variant.</summary>
sealed unsafe class ShaderProgram : GpuResource
{
    /// <summary>Texture units above those of materials. All shaders find data from the engine there.</summary>
    internal const int ObjectsUnit = 12, LampsUnit = 13, LampListsUnit = 14, ShadeUnit = 15;

    const int FrameBinding = 0;

    static readonly Dictionary<string, int> engineUnits = new()
    {
        ["Objects"] = ObjectsUnit, ["Lamps"] = LampsUnit, ["LampLists"] = LampListsUnit, ["SunShade"] = ShadeUnit,
    };

    /// <summary>The variant's flags that are defined as macros in the shader's source.</summary>
    static readonly ShaderVariant[] parts =
        [ShaderVariant.Skinned, ShaderVariant.Lights, ShaderVariant.Shadows, ShaderVariant.Water, ShaderVariant.Rare,
        ShaderVariant.FewLights];

    /// <summary>Shared, because most variants of a shader, and many shaders, need the same values.</summary>
    static readonly List<MaterialWish[]> allWishes = [];

    readonly uint id;
    readonly int firstObject, meshValues, fewLamps;
    int lastFirstObject = -1;
    Vector4 lastMeshValues;
    long appliedVersion = -1;

    readonly MaterialWish[] wishes;

    internal Uniform[] Uniforms { get; }

    internal int SourceVersion { get; private set; }

    ShaderProgram(GraphicsDevice device, uint id) : base(device)
    {
        var gl = device.Gl;
        this.id = id;
        uint block = gl.GetUniformBlockIndex(id, "Frame");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(id, block, FrameBinding);
        firstObject = gl.GetUniformLocation(id, "FirstObject");
        meshValues = gl.GetUniformLocation(id, "_MeshValues");
        fewLamps = gl.GetUniformLocation(id, "FewLamps[0]");
        gl.UseProgram(id);
        Uniforms = FindUniforms(gl, id);
        var own = Array.ConvertAll(Uniforms, static uniform => new MaterialWish(uniform.Name, uniform.Kind));
        if (allWishes.Find(known => known.SequenceEqual(own)) is { } others)
            wishes = others;
        else
            allWishes.Add(wishes = own);
    }

    internal static ShaderProgram Of(Shader shader, ShaderVariant kind, GraphicsDevice device)
    {
        ref var program = ref shader.Programs[(int)kind];
        if (program is null || program.SourceVersion != shader.Version || !program.BelongsTo(device))
        {
            program?.Free();
            program = Compile(shader, kind, device);
        }
        return program;
    }

    internal void Use(GraphicsDevice device) => device.UseProgram(id);

    internal void SetFirstObject(GraphicsDevice device, int index)
    {
        if (lastFirstObject == index || firstObject < 0)
            return;
        lastFirstObject = index;
        device.Gl.Uniform1(firstObject, index);
    }

    /// <summary>The values of a packed mesh for its own shader.</summary>
    internal void SetMeshValues(GraphicsDevice device, Vector4 values)
    {
        if (meshValues < 0 || lastMeshValues == values)
            return;
        lastMeshValues = values;
        device.Gl.Uniform4(meshValues, values.X, values.Y, values.Z, values.W);
    }

    /// <summary>Unused lights are black.</summary>
    internal void SetLamps(GraphicsDevice device, LightSet set, Vector4[] lamps)
    {
        if (fewLamps < 0)
            return;
        var values = stackalloc Vector4[LightSet.MaxCount * 2];
        for (int i = 0; i < LightSet.MaxCount; i++)
            (values[i * 2], values[i * 2 + 1]) = i < set.Count ? (lamps[set[i] * 2], lamps[set[i] * 2 + 1]) : default;
        device.Gl.Uniform4(fewLamps, LightSet.MaxCount * 2, (float*)values);
    }

    /// <summary>Passes the material's values to the program, unless it already has them.</summary>
    internal void Apply(Material material, GraphicsDevice device)
    {
        var values = material.ValuesFor(wishes);
        if (values.Version != material.Version)
            values.Refresh(material);

        bool known = appliedVersion == material.Version;
        appliedVersion = material.Version;
        for (int i = 0; i < Uniforms.Length; i++)
        {
            ref readonly var uniform = ref Uniforms[i];
            if (uniform.Kind == UniformKind.Texture)
                GpuTexture.Bind(values.Textures[i].OrNull() ?? device.White, uniform.Unit, device);
            else if (!known)
                Set(device.Gl, uniform, values, i);
        }
    }

    static void Set(GL gl, in Uniform uniform, MaterialValues values, int index)
    {
        var v = values.Vectors[index];
        switch (uniform.Kind)
        {
            case UniformKind.Float:
                gl.Uniform1(uniform.Location, v.X);
                break;
            case UniformKind.Int:
                gl.Uniform1(uniform.Location, (int)v.X);
                break;
            case UniformKind.Vector2:
                gl.Uniform2(uniform.Location, v.X, v.Y);
                break;
            case UniformKind.Vector3:
                gl.Uniform3(uniform.Location, v.X, v.Y, v.Z);
                break;
            case UniformKind.Vector4:
                gl.Uniform4(uniform.Location, v.X, v.Y, v.Z, v.W);
                break;
            case UniformKind.Matrix:
                var matrix = values.Matrices[index];
                gl.UniformMatrix4(uniform.Location, 1, false, (float*)&matrix);
                break;
        }
    }

    static Uniform[] FindUniforms(GL gl, uint id)
    {
        gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms, out int count);
        var found = new List<Uniform>();
        int unit = 0;
        for (uint i = 0; i < count; i++)
        {
            string name = gl.GetActiveUniform(id, i, out _, out UniformType type);
            int location = gl.GetUniformLocation(id, name);
            if (location < 0 || name is "FirstObject" or "_MeshValues" or "FewLamps[0]")
                continue;
            if (engineUnits.TryGetValue(name, out int engineUnit))
            {
                gl.Uniform1(location, engineUnit);
                continue;
            }
            var kind = type switch
            {
                UniformType.Float => UniformKind.Float,
                UniformType.FloatVec2 => UniformKind.Vector2,
                UniformType.FloatVec3 => UniformKind.Vector3,
                UniformType.FloatMat4 => UniformKind.Matrix,
                UniformType.Int or UniformType.Bool => UniformKind.Int,
                UniformType.Sampler2D or UniformType.Sampler2DArray => UniformKind.Texture,
                _ => UniformKind.Vector4,
            };
            if (kind == UniformKind.Texture)
                gl.Uniform1(location, unit);
            found.Add(new(name, location, kind, kind == UniformKind.Texture ? unit++ : 0));
        }
        return [.. found];
    }

    static ShaderProgram Compile(Shader shader, ShaderVariant kind, GraphicsDevice device)
    {
        var gl = device.Gl;
        string problem = "it isn't registered";
        if (shader.Source is { } source)
        {
            // Rare shapes must also have the correct shadow.
            var needs = kind.HasFlag(ShaderVariant.Shadow) ? kind | ShaderVariant.Rare : kind;
            string words = string.Concat(parts.Where(part => needs.HasFlag(part))
                .Select(part => $"#define {part.ToString().ToUpperInvariant()}\n")) + (device.IsSoftwareRenderer ? "#define PROCESSOR\n"
                    : "")
                + $"#define SHADE_SIZE {SunShadowMap.Size}\n";
            // Shadows only need the outline, unless the fragment stage discards pixels.
            string fragment = kind.HasFlag(ShaderVariant.Shadow) && !shader.State.Cutout ? "void main() { }" : source;
            string faults = "";
            uint id = gl.CreateProgram();
            uint vertexStage = Stage(ShaderType.VertexShader, "VERTEX", source),
                fragmentStage = Stage(ShaderType.FragmentShader, "FRAGMENT", fragment);
            gl.AttachShader(id, vertexStage);
            gl.AttachShader(id, fragmentStage);
            gl.LinkProgram(id);
            gl.DeleteShader(vertexStage);
            gl.DeleteShader(fragmentStage);
            gl.GetProgram(id, ProgramPropertyARB.LinkStatus, out int linked);
            if (linked != 0)
            {
                device.ForgetProgram();
                return new(device, id) { SourceVersion = shader.Version };
            }
            problem = faults.Length > 0 ? faults : gl.GetProgramInfoLog(id);
            gl.DeleteProgram(id);

            uint Stage(ShaderType type, string name, string text)
            {
                uint stage = gl.CreateShader(type);
                gl.ShaderSource(stage, $"#version 330 core\n#define {name}\n{words}{StandardShaders.Common}\n#line 1\n{text}");
                gl.CompileShader(stage);
                gl.GetShader(stage, ShaderParameterName.CompileStatus, out int compiled);
                if (compiled == 0)
                    faults += $"{name.ToLowerInvariant()} stage: {gl.GetShaderInfoLog(stage).Trim()}\n";
                return stage;
            }
        }
        if (shader.ReportedVersion != shader.Version)
            Log.Error($"The shader \"{shader.Name}\" can't be used: {problem.Trim()}");
        shader.ReportedVersion = shader.Version;
        if (shader.Name == "Missing")
            throw new InvalidOperationException("The engine's own shaders don't compile.");
        var standIn = Compile(Shader.Find("Missing"), kind, device);
        standIn.SourceVersion = shader.Version;
        return standIn;
    }

    protected override void Delete(GraphicsDevice device)
    {
        device.ForgetProgram();
        device.Gl.DeleteProgram(id);
    }
}

/// <summary>
/// The variants in which a shader is compiled. Everything that an object doesn't need is left out, because slow machines would compute it
/// for nothing.
/// </summary>
[Flags]
enum ShaderVariant
{
    Plain = 0,
    Skinned = 1,
    Shadow = 2,

    /// <summary>A light may reach it.</summary>
    Lights = 4,

    /// <summary>It is in the area that the shadow map covers.</summary>
    Shadows = 8,

    /// <summary>Part of it may be underwater, or the camera is.</summary>
    Water = 16,

    /// <summary>Its mesh may use features that few meshes have.</summary>
    Rare = 32,
    Everything = Lights | Shadows | Water | Rare,

    /// <summary>The few lights that reach it are passed with the draw call. Otherwise, each pixel looks them up.</summary>
    FewLights = 64,

    /// <summary>The number of variants.</summary>
    Count = 128,
}

/// <summary>A value that a program reads from the material. Textures have the unit from which they are read.</summary>
readonly record struct Uniform(string Name, int Location, UniformKind Kind, int Unit);

/// <summary>A value that a material must provide, regardless of its location in the program.</summary>
readonly record struct MaterialWish(string Name, UniformKind Kind);

enum UniformKind
{
    Float,
    Vector2,
    Vector3,
    Vector4,
    Int,
    Matrix,
    Texture,
}
