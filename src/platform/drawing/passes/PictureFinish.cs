using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What comes after all drawing, for machines without a card: pixels between those that were drawn, lines round things, smooth edges, glow and the
/// interface, for a strip of rows at a time. The assistant does the upper ones.
/// </summary>
sealed unsafe class PictureFinish(Gpu gpu, OutlineTracer outlines) : IDisposable
{
    // How much more or less of the next picture who was quicker gets.
    const float Step = 1 / 64f;

    readonly EdgeSmoothing lower = new(), upper = new();
    Action? finishUpper;
    Film? film;
    TopLayer? over;
    int middle;
    float share = 0.5f;

    /// <summary>What shines over its edges, for films in finished colours that have a glow.</summary>
    public HaloLayer Halo { get; } = new(gpu);

    /// <summary>From the finished picture of a film into what it shows, whose first row is then the upper one: so does a window keep it.</summary>
    public void Draw(Film film, TopLayer? over)
    {
        (this.film, this.over) = (film, over);
        (int width, int height) = (film.Whole.Width, film.Whole.Height);
        film.Finished.Begin();
        gpu.Gl.ActiveTexture(TextureBinder.Spare);
        gpu.Gl.BindTexture(TextureTarget.Texture2D, film.Whole.Color);
        bool isShared = gpu.Assistant != null && film.Weaver != null;
        middle = isShared ? (int)(height * share) : height;
        if (isShared)
        {
            upper.Fit(width, height, height);
            film.Weaver!.Beside.Read(Math.Max(middle - EdgeSmoothing.Reach, 0), height);
            gpu.Assistant!.Begin(finishUpper ??= FinishUpper);
        }
        lower.Fit(width, height, EdgeSmoothing.Strip);
        Finish(lower, film.Weaver?.Here, 0, middle);
        if (!isShared) return;
        // Neither should wait for the other, and how quick they are changes with all else that runs.
        share = Math.Clamp(share + (gpu.Assistant!.IsBusy ? Step : -Step), 0.25f, 0.75f);
        if (!gpu.Assistant.End()) FinishUpper();
        Show(upper, middle, height);
    }

    public void Dispose()
    {
        Halo.Dispose();
        lower.Dispose();
        upper.Dispose();
    }

    void FinishUpper() => Finish(upper, film!.Weaver!.Beside, middle, film.Whole.Height);

    void Finish(EdgeSmoothing edges, PictureWeaver.Rows? rows, int first, int last)
    {
        (int width, int height) = (film!.Whole.Width, film.Whole.Height);
        bool isHere = edges == lower, glows = film.Quality.IsPlain && film.Glow.Length > 0;
        for (int row = first, known = Math.Max(first - EdgeSmoothing.Reach, 0), end; row < last; row = end)
        {
            end = Math.Min(row + EdgeSmoothing.Strip, last);
            int next = Math.Min(end + EdgeSmoothing.Reach, height);
            uint* picture = edges.MoveTo(Math.Max(row - EdgeSmoothing.Reach, 0), known);
            if (isHere) rows?.Read(known, next);
            if (rows == null) gpu.Gl.ReadPixels(0, known, (uint)width, (uint)(next - known), Target.Order, PixelType.UnsignedByte, picture + known * width);
            else rows.Weave(known, next, picture + known * width, first, last);
            outlines.Paint(picture, known, next);
            edges.Draw((known, next), (row, end), isHere ? end - 1 : last - 1);
            for (int i = row; glows && i < end; i++) Halo.Lay(edges.RowOf(i), width, i, isHere);
            over?.Mix(edges.RowOf(end - 1), height - end, end - row);
            if (isHere) Show(edges, row, end);
            known = next;
        }
    }

    void Show(EdgeSmoothing edges, int first, int end)
    {
        Target whole = film!.Whole;
        gpu.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, whole.Height - end, (uint)whole.Width, (uint)(end - first), Target.Order, PixelType.UnsignedByte, edges.RowOf(end - 1));
    }
}
