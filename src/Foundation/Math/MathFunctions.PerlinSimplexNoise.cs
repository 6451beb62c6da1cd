namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    /// <summary>Smooth random values in 2D or 3D, which are always the same at the same position.</summary>
    public static class PerlinSimplexNoise
    {
        // The directions from the center of a cube to its edges.
        static readonly sbyte[] gradients =
        [
            1, 1, 0, -1, 1, 0, 1, -1, 0, -1, -1, 0, 1, 0, 1, -1, 0, 1, 1, 0, -1, -1, 0, -1, 0, 1, 1, 0, -1, 1, 0, 1, -1, 0, -1, -1,
        ];

        // The permutation of Perlin's published noise, repeated so that sums of two entries don't have to wrap around.
        static readonly byte[] permutation = Twice(
        [
            151, 160, 137, 91, 90, 15, 131, 13, 201, 95, 96, 53, 194, 233, 7, 225, 140, 36, 103, 30, 69, 142, 8, 99, 37, 240, 21,
            10, 23, 190, 6, 148,
            247, 120, 234, 75, 0, 26, 197, 62, 94, 252, 219, 203, 117, 35, 11, 32, 57, 177, 33, 88, 237, 149, 56, 87, 174, 20, 125, 136,
            171, 168, 68, 175,
            74, 165, 71, 134, 139, 48, 27, 166, 77, 146, 158, 231, 83, 111, 229, 122, 60, 211, 133, 230, 220, 105, 92, 41, 55, 46, 245, 40,
            244, 102, 143, 54,
            65, 25, 63, 161, 1, 216, 80, 73, 209, 76, 132, 187, 208, 89, 18, 169, 200, 196, 135, 130, 116, 188, 159, 86, 164, 100, 109,
            198, 173, 186, 3, 64,
            52, 217, 226, 250, 124, 123, 5, 202, 38, 147, 118, 126, 255, 82, 85, 212, 207, 206, 59, 227, 47, 16, 58, 17, 182, 189, 28, 42,
            223, 183, 170, 213,
            119, 248, 152, 2, 44, 154, 163, 70, 221, 153, 101, 155, 167, 43, 172, 9, 129, 22, 39, 253, 19, 98, 108, 110, 79, 113, 224, 232,
            178, 185, 112, 104,
            218, 246, 97, 228, 251, 34, 242, 193, 238, 210, 144, 12, 191, 179, 162, 241, 81, 51, 145, 235, 249, 14, 239, 107, 49, 192, 214,
            31, 181, 199, 106, 157,
            184, 84, 204, 176, 115, 121, 50, 45, 127, 4, 150, 254, 138, 236, 205, 93, 222, 114, 67, 29, 24, 72, 243, 141, 128, 195, 78, 66,
            215, 61, 156, 180,
        ]);

        /// <summary>From 0 to 1.</summary>
        public static float noise(float x, float y)
        {
            const float Skew = 0.36602542f, Unskew = 0.21132487f;
            float s = (x + y) * Skew;
            int i = fastfloor(x + s), j = fastfloor(y + s);
            float t = (i + j) * Unskew;
            float x0 = x - (i - t), y0 = y - (j - t);
            var (i1, j1) = x0 > y0 ? (1, 0) : (0, 1);
            int ii = i & 255, jj = j & 255;
            float sum = Corner(x0, y0, permutation[ii + permutation[jj]])
                + Corner(x0 - i1 + Unskew, y0 - j1 + Unskew, permutation[ii + i1 + permutation[jj + j1]])
                + Corner(x0 - 1 + 2 * Unskew, y0 - 1 + 2 * Unskew, permutation[ii + 1 + permutation[jj + 1]]);
            return (70 * sum + 1) * 0.5f;
        }

        /// <summary>From about -1 to 1.</summary>
        public static float noise(float x, float y, float z)
        {
            const float Skew = 0.33333334f, Unskew = 0.16666667f;
            float s = (x + y + z) * Skew;
            int i = fastfloor(x + s), j = fastfloor(y + s), k = fastfloor(z + s);
            float t = (i + j + k) * Unskew;
            float x0 = x - (i - t), y0 = y - (j - t), z0 = z - (k - t);
            // The path from the cell's first corner to its last: first along the axis with the largest part, then along the next.
            var ((i1, j1, k1), (i2, j2, k2)) = x0 >= y0
                ? y0 >= z0 ? ((1, 0, 0), (1, 1, 0)) : x0 >= z0 ? ((1, 0, 0), (1, 0, 1)) : ((0, 0, 1), (1, 0, 1))
                : y0 < z0 ? ((0, 0, 1), (0, 1, 1)) : x0 < z0 ? ((0, 1, 0), (0, 1, 1)) : ((0, 1, 0), (1, 1, 0));
            int ii = i & 255, jj = j & 255, kk = k & 255;
            return 32 * (Corner(x0, y0, z0, Gradient(0, 0, 0))
                + Corner(x0 - i1 + Unskew, y0 - j1 + Unskew, z0 - k1 + Unskew, Gradient(i1, j1, k1))
                + Corner(x0 - i2 + Skew, y0 - j2 + Skew, z0 - k2 + Skew, Gradient(i2, j2, k2))
                + Corner(x0 - 0.5f, y0 - 0.5f, z0 - 0.5f, Gradient(1, 1, 1)));

            int Gradient(int di, int dj, int dk) => permutation[ii + di + permutation[jj + dj + permutation[kk + dk]]];
        }

        /// <summary>For 0 and negative integers, which are on the border of two cells, returns one less than the floor.</summary>
        public static int fastfloor(float x) => x > 0 ? (int)x : (int)x - 1;

        static float Corner(float x, float y, int hash)
        {
            float t = 0.5f - x * x - y * y;
            int gradient = hash % 12 * 3;
            return t < 0 ? 0 : t * t * t * t * (gradients[gradient] * x + gradients[gradient + 1] * y);
        }

        static float Corner(float x, float y, float z, int hash)
        {
            float t = 0.6f - x * x - y * y - z * z;
            int gradient = hash % 12 * 3;
            return t < 0 ? 0 : t * t * t * t * (gradients[gradient] * x + gradients[gradient + 1] * y + gradients[gradient + 2] * z);
        }

        static byte[] Twice(byte[] table) => [.. table, .. table];
    }
}
