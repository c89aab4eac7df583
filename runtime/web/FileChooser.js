// The device's own dialog for files; on a phone its photos and its camera.
const Chooser = {
    kPhoto: 1024,  // pixels of the longer side
    kLargest: 250000,  // bytes

    open(kinds) {
        const fPictures = /\.(jpg|png)\b/.test(kinds);
        // Held here: a browser may forget one that is nowhere, and never tell.
        const field = this.field = Object.assign(document.createElement("input"), {
            type: "file", accept: fPictures ? "image/*" : kinds});
        field.oncancel = () => _web_chosen(0, 0, 0);
        field.onchange = async () => {
            const file = field.files[0] && await this.fitting(field.files[0], fPictures);
            if (!file) return _web_chosen(0, 0, 0);
            const bytes = new Uint8Array(await file.arrayBuffer());
            withBytes(file.name, (name) => withBytes(bytes, (place, size) => _web_chosen(name, place, size)));
        };
        field.click();
    },

    // Photos lie on their side with a note which way is up, are far larger than what anybody would wait for, and of a
    // kind that only their own maker reads. What the browser can show becomes a picture that the program can.
    async fitting(file, fPicture) {
        if (!fPicture) return file;
        const start = new TextDecoder("latin1").decode(await file.slice(0, 256).arrayBuffer());
        const fKnown = /^(.PNG|\xFF\xD8)/.test(start) && !start.includes("Exif");
        if (fKnown && file.size <= this.kLargest) return file;
        const picture = await createImageBitmap(file, {imageOrientation: "from-image"}).catch(() => null);
        if (!picture) return file;  // the program says what it makes of it
        for (let longest = this.kPhoto;; longest *= 0.8) {
            const scale = Math.min(1, longest / Math.max(picture.width, picture.height));
            const [width, height] = [picture.width, picture.height].map((size) => Math.ceil(size * scale));
            const canvas = Object.assign(document.createElement("canvas"), {width, height});
            const context = canvas.getContext("2d");
            context.fillStyle = "white";
            context.fillRect(0, 0, width, height);
            context.imageSmoothingQuality = "high";
            context.drawImage(picture, 0, 0, width, height);
            const bytes = await new Promise((done) => canvas.toBlob(done, "image/jpeg", 0.85));
            if (bytes.size <= this.kLargest) return new File([bytes], file.name.replace(/(\.\w*)?$/, ".jpg"));
        }
    },
};
